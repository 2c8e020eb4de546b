/** Tells which background pictures lie behind text. Runs inside the message's page. */

interface Size {
  width: number;
  height: number;
}

/** Sizes of pictures by address; null until the picture is loaded. */
const sizes = new Map<string, Size | null>();

let tellArrival = () => {};

/** `listener` runs when a picture has been loaded, since tests by `createPictureTest` may then give another result. */
export function onPictureArrival(listener: () => void): void {
  tellArrival = listener;
}

/** A picture that covers more than this part of the element lies behind its text. */
const SMALL_PART = 0.5;

const ONE_PICTURE = /^url\("([^"]*)"\)$/;
/** Values of `background-size` that don't depend on the element's size. */
const OWN_SIZE = /^(?:auto|[\d.]+px)(?: (?:auto|[\d.]+px))?$/;

/** Calculates the missing side from the picture's proportions. */
function chooseSize(given: string, { width, height }: Size): Size {
  const [wide = Number.NaN, high = Number.NaN] = given.split(' ').map(Number.parseFloat);
  return {
    width: wide || (high ? (high / height) * width : width),
    height: high || (wide ? (wide / width) * height : height),
  };
}

/**
 * Tests whether an element's text stands on its background picture. A small picture that isn't repeated, such as an
 * arrow or a bullet, lies beside the text. So does one that isn't loaded yet.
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
    // A drawing without a size of its own (NaN) fills its element.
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
