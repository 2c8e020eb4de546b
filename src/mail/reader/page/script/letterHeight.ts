/** A letter that is higher has to be as long as it is high. */
const LONG_HEIGHT = 5000;

/** Never the root's own height: that is the height of the view, which then could not shrink. */
export const readHeight = (target: HTMLElement) => Math.max(target.scrollHeight, target.offsetHeight);

/** A few words in a box of a million pixels are a trap. The box becomes as high as its words, so that none is out of reach. */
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

/** No text and no picture needs more. */
function getMostHeight(): number {
  const { body, images } = document;
  const pictures = Array.from(images).reduce((sum, { naturalHeight }) => sum + naturalHeight, 0);
  const letters = body.textContent.length;
  return LONG_HEIGHT + 24 * letters + 400 * body.getElementsByTagName('*').length + pictures;
}
