import { createPictureTest } from './backgroundPictures';
import { type Color, parseColor } from './mailColors';

/** What the sender declared for an element of his letter. Runs inside the letter's page. */
export interface DeclaredColors {
  background?: Color;
  text?: Color;
  /** By the names of their properties. */
  borders: ReadonlyMap<string, Color>;
  /** Whether a picture lies behind its text. Small ones turn out to lie beside it when they are there. */
  hasPicture: () => boolean;
  hasText: boolean;
}

const SIDES = ['top', 'right', 'bottom', 'left'] as const;
const NO_BORDERS: ReadonlyMap<string, Color> = new Map();
const NO_PICTURE = () => false;

function readBorders(style: CSSStyleDeclaration): ReadonlyMap<string, Color> {
  // Nearly all elements have none, and one look tells.
  if (style.borderWidth === '0px') return NO_BORDERS;
  const borders = new Map<string, Color>();
  for (const side of SIDES) {
    const color = parseColor(style.getPropertyValue(`border-${side}-color`));
    const width = Number.parseFloat(style.getPropertyValue(`border-${side}-width`));
    if (color && width > 0) borders.set(`border-${side}-color`, color);
  }
  return borders;
}

function read(element: HTMLElement): DeclaredColors {
  const style = getComputedStyle(element);
  const text = parseColor(style.color);
  // Of a picture, only the words change that stand in its place while it isn't there.
  if (element.tagName === 'IMG')
    return { text, borders: NO_BORDERS, hasPicture: NO_PICTURE, hasText: element.hasAttribute('alt') };
  return {
    background: parseColor(style.backgroundColor),
    text,
    borders: readBorders(style),
    // The page's own surface takes the place of the body's.
    hasPicture: element === document.body ? NO_PICTURE : createPictureTest(element, style),
    hasText: Array.from(element.childNodes).some(
      (node) => node.nodeType === Node.TEXT_NODE && /\S/.test(node.nodeValue ?? ''),
    ),
  };
}

const known = new WeakMap<Element, DeclaredColors>();

/** Once for each element: afterwards its style tells how it was repainted. */
export function readDeclaredColors(element: HTMLElement): DeclaredColors {
  const colors = known.get(element) ?? read(element);
  known.set(element, colors);
  return colors;
}
