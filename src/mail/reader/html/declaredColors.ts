import { createPictureFinder } from './backgroundPictures';
import { readColor } from './drawnColors';
import type { Color } from './mailColors';

/** The colours that the sender declared for an element. Runs inside the message's page. */
export interface DeclaredColors {
  background?: Color;
  text?: Color;
  /** By CSS property. */
  borders: ReadonlyMap<string, Color>;
  findPictures?: ReturnType<typeof createPictureFinder>;
  /** Text of its own, or the number or bullet of a list. */
  hasText: boolean;
}

const SIDES = ['top', 'right', 'bottom', 'left'] as const;
const NO_BORDERS: ReadonlyMap<string, Color> = new Map();

function readBorders(style: CSSStyleDeclaration): ReadonlyMap<string, Color> {
  // A quick test first: nearly all elements have no border.
  if (style.borderWidth === '0px') return NO_BORDERS;
  const borders = new Map<string, Color>();
  for (const side of SIDES) {
    const color = readColor(style.getPropertyValue(`border-${side}-color`));
    const width = Number.parseFloat(style.getPropertyValue(`border-${side}-width`));
    if (color && width > 0) borders.set(`border-${side}-color`, color);
  }
  return borders;
}

function read(element: HTMLElement): DeclaredColors {
  const style = getComputedStyle(element);
  const text = readColor(style.color);
  // Of an `img`, only its alternative text is repainted.
  if (element.tagName === 'IMG') return { text, borders: NO_BORDERS, hasText: element.hasAttribute('alt') };
  return {
    background: readColor(style.backgroundColor),
    text,
    borders: readBorders(style),
    // The body's background picture isn't shown: the page's surface replaces it.
    findPictures: element === document.body ? undefined : createPictureFinder(element, style),
    hasText:
      element.tagName === 'LI' ||
      Array.from(element.childNodes).some(
        (node) => node.nodeType === Node.TEXT_NODE && /\S/.test(node.nodeValue ?? ''),
      ),
  };
}

const known = new WeakMap<Element, DeclaredColors>();

/** Remembers what it read for each element, because repainting changes the element's style. */
export function readDeclaredColors(element: HTMLElement): DeclaredColors {
  const colors = known.get(element) ?? read(element);
  known.set(element, colors);
  return colors;
}
