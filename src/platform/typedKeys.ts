import { focusPart } from './pageFocus';

/**
 * Moves the focus into this part of the page and reports the keys typed there, by the browser's names for them. Returns
 * the removal of the listener.
 */
export function takeTypedKeys(part: unknown, onKey: (key: string) => void): () => void {
  if (!(part instanceof HTMLElement)) return () => {};
  const hear = (event: KeyboardEvent) => {
    // When a button with the focus is disabled, no element has the focus.
    const isHere = event.target === document.body || part.contains(event.target as Node);
    if (isHere && !part.closest('[inert]') && !event.altKey && !event.ctrlKey && !event.metaKey)
      onKey(event.key);
  };
  document.addEventListener('keydown', hear);
  if (!part.contains(document.activeElement)) focusPart(part);
  return () => document.removeEventListener('keydown', hear);
}
