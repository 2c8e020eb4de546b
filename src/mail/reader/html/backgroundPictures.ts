/** Background pictures of a letter, as its text sees them. Runs inside the letter's page. */

interface Size {
  width: number;
  height: number;
}

/** By address; null until the picture is there. */
const sizes = new Map<string, Size | null>();

let tellArrival = () => {};

/** Then some elements have a picture behind their text that had none before. */
export function onPictureArrival(listener: () => void): void {
  tellArrival = listener;
}

/** Of its element. A picture that covers more of it has text on it. */
const SMALL_PART = 0.5;

const ONE_PICTURE = /^url\("([^"]*)"\)$/;
/** Any other follows the size of the element. */
const OWN_SIZE = /^(?:auto|[\d.]+px)(?: (?:auto|[\d.]+px))?$/;

/** A picture of which one side is given keeps its shape. */
function chooseSize(given: string, { width, height }: Size): Size {
  const [wide = Number.NaN, high = Number.NaN] = given.split(' ').map(Number.parseFloat);
  return {
    width: wide || (high ? (high / height) * width : width),
    height: high || (wide ? (wide / width) * height : height),
  };
}

/**
 * Whether the text of an element stands on its background picture, and not beside an arrow or a bullet that is drawn once.
 * What isn't there yet lies behind nothing.
 */
export function createPictureTest(
  element: HTMLElement,
  { backgroundImage, backgroundRepeat, backgroundSize }: CSSStyleDeclaration,
): () => boolean {
  if (backgroundImage === 'none') return () => element.hasAttribute('background');
  const address = ONE_PICTURE.exec(backgroundImage)?.[1];
  const isDrawnOnce = backgroundRepeat === 'no-repeat' && OWN_SIZE.test(backgroundSize);
  if (!address || !isDrawnOnce) return () => true;
  askSize(address);
  return () => {
    const natural = sizes.get(address);
    if (!natural) return false;
    const { width, height } = chooseSize(backgroundSize, natural);
    // A drawing without a size of its own fills its element.
    return !(width * height <= SMALL_PART * element.offsetWidth * element.offsetHeight);
  };
}

function askSize(address: string): void {
  if (sizes.has(address)) return;
  sizes.set(address, null);
  const picture = new Image();
  picture.addEventListener('load', () => {
    sizes.set(address, { width: picture.naturalWidth || NaN, height: picture.naturalHeight || NaN });
    tellArrival();
  });
  picture.src = address;
}
