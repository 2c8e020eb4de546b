/** By screen: the element that the navigator hides. It is found when that happens for the first time. */
const hidden = new WeakMap<HTMLElement, HTMLElement>();

function findHidden(element: HTMLElement | null): HTMLElement | null {
  return !element || element.style.display === 'none' ? element : findHidden(element.parentElement);
}

/**
 * The navigator removes a covered screen from the page's layout. A list in it would have no height, lose its scroll
 * position and load its next page. This keeps the layout, and the browser skips drawing the screen. Hiding each element
 * instead would take as long as opening the next screen.
 */
export function keepCoveredLayout(screen: unknown, isCovered: boolean): void {
  if (!(screen instanceof HTMLElement)) return;
  const frame = hidden.get(screen) ?? (isCovered ? findHidden(screen) : null);
  if (!frame) return;
  hidden.set(screen, frame);
  if (isCovered) frame.style.setProperty('display', 'flex', 'important');
  frame.style.setProperty('content-visibility', isCovered ? 'hidden' : '');
}
