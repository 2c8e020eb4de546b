/** Lets a part of the page that is no control take the focus, without a ring around it. */
export function focusPart(part: HTMLElement): void {
  part.tabIndex = -1;
  part.style.outline = 'none';
  part.focus({ preventScroll: true });
}
