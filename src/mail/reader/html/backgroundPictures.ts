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

/** Splits a list of CSS at its commas, but not within strings and brackets. */
function splitList(list: string): string[] {
  const parts: string[] = [];
  let start = 0;
  let depth = 0;
  for (const { 0: sign, index } of list.matchAll(/"[^"]*"|[(),]/g)) {
    if (sign === '(') depth++;
    else if (sign === ')') depth--;
    else if (sign === ',' && depth === 0) {
      parts.push(list.slice(start, index).trim());
      start = index + 1;
    }
  }
  return [...parts, list.slice(start).trim()];
}

/** Gradients have no address. */
const readAddress = (picture: string) =>
  picture.startsWith('url("') ? picture.slice(5, -2).replace(/\\(.)/g, '$1') : undefined;

/** Gradients, and drawings without a size of their own, fill the size that they are given. */
const NO_SIZE: Size = { width: NaN, height: NaN };

interface Layer {
  picture: string;
  repeat: string;
  size: string;
  x: string;
  y: string;
}

/** Returns a function that finds the area of one background picture: none until it is loaded. */
function createAreaFinder(element: HTMLElement, { picture, repeat, size, x, y }: Layer) {
  const address = readAddress(picture);
  const [repeatX = '', repeatY = repeatX] = repeat.split(' ');
  const isRepeated = {
    x: repeatX !== 'no-repeat' && repeatX !== 'repeat-y',
    y: repeatY !== 'no-repeat' && repeatY !== 'repeat-x',
  };
  const fills = size === 'cover' || (isRepeated.x && isRepeated.y);
  // Such a picture needn't be loaded.
  if (fills && (!address || address.startsWith('data:'))) return () => EVERYWHERE;
  if (address) askSize(address);
  return () => {
    const natural = address ? sizes.get(address) : NO_SIZE;
    if (!natural) return undefined;
    if (fills) return EVERYWHERE;
    const box = element.getBoundingClientRect();
    const scale = box.width / element.offsetWidth || 1;
    const room = { width: box.width / scale, height: box.height / scale };
    const { width, height } = chooseSize(size, natural, room);
    if (!(width * height >= 0)) return EVERYWHERE;
    const left = box.left + measure(x, room.width - width) * scale;
    const top = box.top + measure(y, room.height - height) * scale;
    return {
      left: isRepeated.x ? box.left : left,
      right: isRepeated.x ? box.right : left + width * scale,
      top: isRepeated.y ? box.top : top,
      bottom: isRepeated.y ? box.bottom : top + height * scale,
    };
  };
}

/**
 * Returns a function that tells which parts of the view an element's background pictures cover. Reads the style at once,
 * since it may change later.
 */
export function createPictureFinder(
  element: HTMLElement,
  style: CSSStyleDeclaration,
): (() => Area[]) | undefined {
  const { backgroundImage } = style;
  if (backgroundImage === 'none') return undefined;
  const { backgroundRepeat, backgroundSize, backgroundPositionX, backgroundPositionY } = style;
  const [repeats, given, xs, ys] = [
    backgroundRepeat,
    backgroundSize,
    backgroundPositionX,
    backgroundPositionY,
  ].map(splitList) as [string[], string[], string[], string[]];
  const take = (values: string[], index: number) => values[index % values.length]!;
  const finders = splitList(backgroundImage).map((picture, index) =>
    createAreaFinder(element, {
      picture,
      repeat: take(repeats, index),
      size: take(given, index),
      x: take(xs, index),
      y: take(ys, index),
    }),
  );
  return () => finders.flatMap((findArea) => findArea() ?? []);
}

/** Words stand on a picture if it covers more than this part of them. An arrow or a bullet lies beside them. */
const SMALL_PART = 0.5;

function covers(picture: Area, { left, top, right, bottom, width, height }: DOMRect): boolean {
  const wide = Math.min(right, picture.right) - Math.max(left, picture.left);
  const high = Math.min(bottom, picture.bottom) - Math.max(top, picture.top);
  return wide > 0 && high > 0 && wide * high > SMALL_PART * width * height;
}

const NO_PICTURES: readonly Area[] = [];
/** More pictures behind one another than any real message has. */
const MOST_LAYERS = 5;

/** `findPictures` returns the areas of an element's own pictures. `elements` are in the order of the document. */
export function findOnPictures(
  elements: readonly HTMLElement[],
  findPictures: (element: HTMLElement) => readonly Area[] | undefined,
): ReadonlySet<HTMLElement> {
  const found = new Set<HTMLElement>();
  const layers = new Map<Element | null, readonly Area[]>();
  const words = document.createRange();
  for (const element of elements) {
    const own = findPictures(element) ?? NO_PICTURES;
    const around = layers.get(element.parentElement) ?? NO_PICTURES;
    if (own.length + around.length === 0) continue;
    const pictures = own.length > 0 ? [...own, ...around].slice(0, MOST_LAYERS) : around;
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
