/** The element that hides a screen, found when the navigator has hidden it for the first time. */
const hidden = new WeakMap<HTMLElement, HTMLElement>();

function findHidden(element: HTMLElement | null): HTMLElement | null {
  if (!element || getComputedStyle(element).display === 'none') return element;
  return findHidden(element.parentElement);
}

/**
 * The navigator takes a covered screen out of the page's layout, and a list without a height loses its place and thinks
 * its end is reached. So the screen stays where it is and is not seen.
 */
export function keepCoveredLayout(screen: unknown, isCovered: boolean): void {
  if (!(screen instanceof HTMLElement)) return;
  const frame = hidden.get(screen) ?? (isCovered ? findHidden(screen) : null);
  if (!frame) return;
  hidden.set(screen, frame);
  if (isCovered) frame.style.setProperty('display', 'flex', 'important');
  frame.style.visibility = isCovered ? 'hidden' : '';
}
