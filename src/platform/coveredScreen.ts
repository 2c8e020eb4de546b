/** The element that hides a screen, found when the navigator has hidden it for the first time. */
const hidden = new WeakMap<HTMLElement, HTMLElement>();

function findHidden(element: HTMLElement | null): HTMLElement | null {
  return !element || element.style.display === 'none' ? element : findHidden(element.parentElement);
}

/**
 * The navigator takes a covered screen out of the page's layout, and a list without a height loses its place and thinks
 * its end is reached. So the screen stays where it is, and the browser skips what is in it: hiding each of its elements
 * would cost as much as opening the next screen.
 */
export function keepCoveredLayout(screen: unknown, isCovered: boolean): void {
  if (!(screen instanceof HTMLElement)) return;
  const frame = hidden.get(screen) ?? (isCovered ? findHidden(screen) : null);
  if (!frame) return;
  hidden.set(screen, frame);
  if (isCovered) frame.style.setProperty('display', 'flex', 'important');
  frame.style.setProperty('content-visibility', isCovered ? 'hidden' : '');
}
