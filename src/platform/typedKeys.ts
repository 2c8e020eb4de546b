import { focusPart } from './pageFocus';

/**
 * Moves the focus into that part of the page and hears the keys typed there, by the names that browsers give them.
 * Returns the end of it.
 */
export function takeTypedKeys(part: unknown, onKey: (key: string) => void): () => void {
  if (!(part instanceof HTMLElement)) return () => {};
  const hear = (event: KeyboardEvent) => {
    // A button that is switched off while it has the focus leaves it to nobody.
    const isHere = event.target === document.body || part.contains(event.target as Node);
    if (isHere && !part.closest('[inert]') && !event.altKey && !event.ctrlKey && !event.metaKey)
      onKey(event.key);
  };
  document.addEventListener('keydown', hear);
  if (!part.contains(document.activeElement)) focusPart(part);
  return () => document.removeEventListener('keydown', hear);
}
