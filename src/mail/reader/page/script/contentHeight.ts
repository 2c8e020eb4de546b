/** In pixels. Above this height, the message's text and pictures are checked: can they fill it? */
const LONG_HEIGHT = 5000;

/** Doesn't use the root's height: it equals the view's height, so that the view could never shrink. */
export const readHeight = (target: HTMLElement) => Math.max(target.scrollHeight, target.offsetHeight);

/**
 * The height of the message. If a box is far higher than its content, such as a million pixels for a few words, the
 * content counts.
 */
export function limitHeight(target: HTMLElement): number {
  if (readHeight(target) <= LONG_HEIGHT) return readHeight(target);
  const mostHeight = getMostHeight();
  if (readHeight(target) <= mostHeight) return readHeight(target);
  for (const element of Array.from(target.querySelectorAll<HTMLElement>('*'))) {
    if (!(element.offsetHeight > LONG_HEIGHT)) continue;
    element.style.setProperty('height', 'auto', 'important');
    element.style.setProperty('min-height', '0', 'important');
  }
  return Math.min(readHeight(target), mostHeight);
}

/** A height that the message's text and pictures can't exceed. */
function getMostHeight(): number {
  const { body, images } = document;
  const pictures = Array.from(images).reduce((sum, { naturalHeight }) => sum + naturalHeight, 0);
  const characters = body.textContent.length;
  return LONG_HEIGHT + 24 * characters + 400 * body.getElementsByTagName('*').length + pictures;
}
