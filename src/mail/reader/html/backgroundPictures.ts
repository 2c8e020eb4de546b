/** Finds the elements whose words stand on a background picture. Runs inside the message's page. */

interface Size {
  width: number;
  height: number;
}

/** A part of the view, in its coordinates. */
interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** Sizes of pictures by address. Undefined until the picture is loaded, and for ever if that fails. */
const sizes = new Map<string, Size | undefined>();

let tellArrival = () => {};

/** `listener` runs when a picture has been loaded, since `findOnPictures` may then find other elements. */
export function onPictureArrival(listener: () => void): void {
  tellArrival = listener;
}

function askSize(address: string): void {
  if (sizes.has(address)) return;
  sizes.set(address, undefined);
  const picture = new Image();
  picture.addEventListener('load', () => {
    // A drawing may have no size of its own.
    sizes.set(address, { width: picture.naturalWidth || NaN, height: picture.naturalHeight || NaN });
    tellArrival();
  });
  picture.src = address;
}

const EVERYWHERE: Area = { left: -Infinity, top: -Infinity, right: Infinity, bottom: Infinity };

/** Reads a length such as "40px", "50%" or "calc(100% - 10px)". NaN for "auto". */
function measure(length: string | undefined, whole: number): number {
  const parts = Array.from((length ?? '').matchAll(/(-\s*)?([\d.]+)(px|%)/g));
  if (parts.length === 0) return NaN;
  return parts.reduce((sum, [, minus, number, unit]) => {
    const part = Number(number) * (unit === '%' ? whole / 100 : 1);
    return sum + (minus ? -part : part);
  }, 0);
}

/** The size in which a picture is drawn. Calculates a missing side from its proportions. */
function chooseSize(given: string, { width, height }: Size, box: Size): Size {
  if (given === 'contain' || given === 'cover') {
    const scales = [box.width / width, box.height / height];
    const scale = given === 'contain' ? Math.min(...scales) : Math.max(...scales);
    return { width: width * scale, height: height * scale };
  }
  const [first, second] = given.split(/ (?![^(]*\))/);
  const [wide, high] = [measure(first, box.width), measure(second, box.height)];
  return {
    width: wide || (high ? (high / height) * width : width),
    height: high || (wide ? (wide / width) * height : height),
  };
}

const ONE_PICTURE = /^url\("([^"]*)"\)$/;

/**
 * Returns a function that tells which part of the view an element's background picture covers: none until it is loaded.
 * Reads the style at once, since it may change later.
 */
export function createPictureFinder(
  element: HTMLElement,
  style: CSSStyleDeclaration,
): (() => Area | undefined) | undefined {
  const { backgroundImage, backgroundRepeat, backgroundSize } = style;
  if (backgroundImage === 'none') return undefined;
  const address = ONE_PICTURE.exec(backgroundImage)?.[1];
  // Gradients, and several pictures.
  if (address === undefined) return () => EVERYWHERE;
  const { backgroundPositionX, backgroundPositionY } = style;
  const [repeatX = '', repeatY = repeatX] = backgroundRepeat.split(' ');
  const isRepeated = {
    x: repeatX !== 'no-repeat' && repeatX !== 'repeat-y',
    y: repeatY !== 'no-repeat' && repeatY !== 'repeat-x',
  };
  const fills = backgroundSize === 'cover' || (isRepeated.x && isRepeated.y);
  // Such a picture needn't be loaded.
  if (fills && address.startsWith('data:')) return () => EVERYWHERE;
  askSize(address);
  return () => {
    const natural = sizes.get(address);
    if (!natural) return undefined;
    if (fills) return EVERYWHERE;
    const box = element.getBoundingClientRect();
    const scale = box.width / element.offsetWidth || 1;
    const room = { width: box.width / scale, height: box.height / scale };
    const { width, height } = chooseSize(backgroundSize, natural, room);
    if (!(width * height >= 0)) return EVERYWHERE;
    const left = box.left + measure(backgroundPositionX, room.width - width) * scale;
    const top = box.top + measure(backgroundPositionY, room.height - height) * scale;
    return {
      left: isRepeated.x ? box.left : left,
      right: isRepeated.x ? box.right : left + width * scale,
      top: isRepeated.y ? box.top : top,
      bottom: isRepeated.y ? box.bottom : top + height * scale,
    };
  };
}

/** Words stand on a picture if it covers more than this part of them. An arrow or a bullet lies beside them. */
const SMALL_PART = 0.5;

function covers(picture: Area, { left, top, right, bottom, width, height }: DOMRect): boolean {
  const wide = Math.min(right, picture.right) - Math.max(left, picture.left);
  const high = Math.min(bottom, picture.bottom) - Math.max(top, picture.top);
  return wide > 0 && high > 0 && wide * high > SMALL_PART * width * height;
}

/** More pictures behind one another than any real message has. */
const MOST_LAYERS = 5;

/** `findPicture` returns the area of an element's own picture. `elements` are in the order of the document. */
export function findOnPictures(
  elements: readonly HTMLElement[],
  findPicture: (element: HTMLElement) => Area | undefined,
): ReadonlySet<HTMLElement> {
  const found = new Set<HTMLElement>();
  const layers = new Map<Element | null, readonly Area[]>();
  const words = document.createRange();
  for (const element of elements) {
    const own = findPicture(element);
    const around = layers.get(element.parentElement);
    if (!own && !around) continue;
    const pictures = own ? [own, ...(around ?? [])].slice(0, MOST_LAYERS) : around!;
    layers.set(element, pictures);
    if (pictures.includes(EVERYWHERE)) found.add(element);
    else {
      words.selectNodeContents(element);
      const content = words.getBoundingClientRect();
      const place = content.width * content.height > 0 ? content : element.getBoundingClientRect();
      if (pictures.some((picture) => covers(picture, place))) found.add(element);
    }
  }
  return found;
}
