/**
 * Keeps the pictures that the browser has chosen for the view's present width and for this moment of an animation.
 * Others can't be loaded any more, for example when the phone is turned.
 */
export function holdPictures(): void {
  for (const source of Array.from(document.querySelectorAll<HTMLSourceElement>('picture > source[media]'))) {
    if (matchMedia(source.media).matches) source.removeAttribute('media');
    else source.remove();
  }
  holdWidths();
  if (hidesBackground()) holdLayout();
  if (hasChangingBackgrounds()) holdBackgrounds();
}

/** In characters. Real lists are shorter, and the patterns below may read a list several times. */
const LONGEST_SIZES = 1000;
const SIZE = /^\s*(?:(.*\))\s+)?(\S.*)$/s;

/** The length that `sizes` gives a picture: the first one whose condition is met. */
function chooseLength(sizes: string): string {
  for (const size of sizes.slice(0, LONGEST_SIZES).split(/,(?![^(]*\))/)) {
    const [, condition, length] = SIZE.exec(size) ?? [];
    if (length && (!condition || matchMedia(condition).matches)) return length;
  }
  return '100vw';
}

/** By its width, the browser chooses a picture from a `srcset`. */
function holdWidths(): void {
  const pictures = document.querySelectorAll<HTMLImageElement | HTMLSourceElement>('[srcset]');
  if (pictures.length === 0) return;
  const probe = document.createElement('div');
  probe.style.position = 'absolute';
  document.documentElement.append(probe);
  for (const picture of Array.from(pictures)) {
    probe.style.width = chooseLength(picture.sizes);
    picture.sizes = `${probe.getBoundingClientRect().width}px`;
  }
  probe.remove();
}

/**
 * Whether a part with a background picture is hidden. Many messages have such a part for each width, and browsers don't
 * request the pictures of hidden ones.
 */
const hidesBackground = () =>
  Array.from(document.body.querySelectorAll('[style*="url("], [background]')).some(
    (part) => part.getClientRects().length === 0,
  );

/** Keeps the parts that are shown at the view's present width. */
function holdLayout(): void {
  for (const { cssRules } of Array.from(document.styleSheets)) {
    for (const rule of Array.from(cssRules)) {
      if (!(rule instanceof CSSMediaRule)) continue;
      rule.media.mediaText = matchMedia(rule.media.mediaText).matches ? 'all' : 'not all';
    }
  }
}

const hasChangingBackgrounds = () =>
  Array.from(document.querySelectorAll('style')).some(({ textContent }) => {
    const change = textContent.search(/@(?:media|[a-z-]*keyframes)/i);
    return change !== -1 && textContent.slice(change).search(/url\(/i) !== -1;
  });

function holdBackgrounds(): void {
  const elements = Array.from(document.body.querySelectorAll<HTMLElement>('*'));
  const pictures = elements.map((element) => getComputedStyle(element).backgroundImage);
  for (const [index, element] of elements.entries()) {
    const picture = pictures[index]!;
    if (picture.includes('url(')) element.style.setProperty('background-image', picture, 'important');
  }
  // Makes the browser apply these styles at once, while it still accepts the pictures.
  getComputedStyle(document.body).getPropertyValue('background-image');
}
