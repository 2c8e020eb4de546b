/** An element that is wider than the place that the page has for it. */
export interface WidePart {
  element: HTMLElement;
  width: number;
  /** The width of that place. */
  room: number;
}

type Styles = Readonly<Record<string, string>>;

export interface WideParts {
  pictures: WidePart[];
  /** Tables of data. */
  tables: WidePart[];
  /** Boxes with a width in pixels, such as a newsletter for large screens, or with several parts beside one another. */
  boxes: WidePart[];
  /** Elements that would fit with another style. */
  misfits: [element: HTMLElement, styles: Styles][];
}

/** In pixels. Browsers round the widths of boxes. */
const ROUNDING = 1;
/** A table with a width in pixels and fewer columns than this rather arranges a page than data. */
const DATA_COLUMNS = 4;

const PICTURES = /^(?:img|svg|video|canvas)$/i;

const MARGINS = ['margin-left', 'margin-right'];
const EDGES = ['padding-left', 'padding-right', 'border-left-width', 'border-right-width'];

/** Leaves out negative margins: browsers also calculate one where a box is wider than its place. */
const sum = (style: CSSStyleDeclaration, lengths: readonly string[]) =>
  lengths.reduce(
    (total, length) => total + Math.max(0, Number.parseFloat(style.getPropertyValue(length)) || 0),
    0,
  );

/** The width with what stands out. */
export const getWidth = (element: HTMLElement) => Math.max(element.offsetWidth, element.scrollWidth);

const isOverflowing = ({ scrollWidth, clientWidth }: Element) => scrollWidth > clientWidth + ROUNDING;

/** Reads a length as the sender gave it. Unlike `getComputedStyle`, this tells "100%" from the pixels that it makes. */
function readLength(element: Element, property: string): { value: number; unit: string } | undefined {
  // Not all browsers know it.
  const length = element.computedStyleMap?.().get(property);
  return length && 'unit' in length ? (length as CSSUnitValue) : undefined;
}

/** The width in pixels that the sender demands for an element. Zero if it adapts itself to the page. */
function readDemand(element: Element): number {
  const readPixels = (property: string, otherwise = 0) => {
    const length = readLength(element, property);
    return length ? (length.unit === 'px' ? length.value : 0) : otherwise;
  };
  const width = Math.min(readPixels('width'), readPixels('max-width', Number.POSITIVE_INFINITY));
  return Math.max(width, readPixels('min-width'));
}

function isOfData(element: HTMLElement): boolean {
  if (!(element instanceof HTMLTableElement) || element.querySelector('table')) return false;
  const columns = Math.max(...Array.from(element.rows, ({ cells }) => cells.length));
  return columns >= DATA_COLUMNS || (columns > 1 && readDemand(element) === 0);
}

const words = document.createRange();

const hasWideText = (element: HTMLElement, room: number) =>
  Array.from(element.childNodes).some((node) => {
    if (node.nodeType !== Node.TEXT_NODE) return false;
    words.selectNodeContents(node);
    return words.getBoundingClientRect().width > room + ROUNDING;
  });

/** The style with which an element would fit. */
function findRemedy(element: HTMLElement, style: CSSStyleDeclaration, room: number): Styles | undefined {
  if (/^(?:nowrap|pre)$/.test(style.whiteSpace) && hasWideText(element, room)) {
    return { 'white-space': 'pre-wrap' };
  }
  // Margins and padding are added to a width of 100%, and within a table a limit of 100% has no effect.
  const most = room + sum(style, EDGES);
  const isFluid = ['width', 'max-width'].some((name) => readLength(element, name)?.unit === 'percent');
  if (isFluid && element.offsetWidth > most + ROUNDING) {
    return { 'box-sizing': 'border-box', 'max-width': `${most}px` };
  }
  return undefined;
}

/** Finds the tables whose text stands out of its column, and lies on that of the next one. */
export const findStiffTables = (target: HTMLElement): HTMLTableElement[] =>
  Array.from(target.querySelectorAll('table')).filter(
    (table) =>
      getComputedStyle(table).tableLayout === 'fixed' &&
      Array.from(table.rows).some(({ cells }) =>
        Array.from(cells).some(
          (cell) => isOverflowing(cell) && getComputedStyle(cell).overflowX === 'visible',
        ),
      ),
  );

/**
 * Elements that are written in the other direction than the message, and reach beyond the edge at which it begins.
 * `scrollWidth` of the elements around them leaves that out.
 */
function findTurned(target: HTMLElement): HTMLElement[] {
  const other = getComputedStyle(target).direction === 'rtl' ? 'ltr' : 'rtl';
  return Array.from(target.querySelectorAll<HTMLElement>(`[dir="${other}" i]`)).filter(isOverflowing);
}

export const isTooWide = (target: HTMLElement) => isOverflowing(target) || findTurned(target).length > 0;

/** Finds what keeps the content of `target` from fitting into its width. */
export function findWideParts(target: HTMLElement): WideParts {
  const found: WideParts = { pictures: [], tables: [], boxes: [], misfits: [] };
  const page = target.getBoundingClientRect();
  const turned = findTurned(target);

  const reachesOut = (element: Element) => {
    const { left, right } = element.getBoundingClientRect();
    if (left < page.left - ROUNDING || right > page.right + ROUNDING) return true;
    // Inline elements have no width of their own.
    if (element.clientWidth === 0) return element.childElementCount > 0;
    // What a box cuts off or scrolls doesn't widen the page.
    if (isOverflowing(element)) return getComputedStyle(element).overflowX === 'visible';
    return turned.some((part) => element.contains(part));
  };

  /**
   * Returns whether it has found anything. What stands in a cell, or in another part that will become narrower, may be
   * wide only because that is.
   */
  const search = (around: Element, room: number, isStretched: boolean): boolean =>
    Array.from(around.children).filter(
      (element) => reachesOut(element) && judge(element as HTMLElement, room, isStretched),
    ).length > 0;

  const judge = (element: HTMLElement, space: number, isStretched: boolean): boolean => {
    const style = getComputedStyle(element);
    const room = space - sum(style, MARGINS);
    const part = { element, room, width: getWidth(element) };
    const isWide = element.getBoundingClientRect().width > room + ROUNDING;
    if (PICTURES.test(element.tagName)) {
      if (isWide) found.pictures.push(part);
      return isWide;
    }
    const isCell = /^table-/.test(style.display);
    const isTable = isWide && isOfData(element);
    if (isTable) found.tables.push(part);
    else if (!isCell && readDemand(element) > room + ROUNDING) {
      found.boxes.push(part);
      return true;
    }
    const gaps = style.display === 'table' ? 2 * sum(style, ['border-spacing']) : 0;
    const within = room - sum(style, EDGES) - gaps;
    const remedy = findRemedy(element, style, within);
    if (remedy) found.misfits.push([element, remedy]);
    const changes = isTable || remedy !== undefined;
    if (search(element, within, isStretched || isCell || changes) || changes) return true;
    if (isStretched || isCell || !(isWide || isOverflowing(element))) return false;
    // Several parts stand beside one another.
    found.boxes.push(part);
    return true;
  };

  search(target, target.clientWidth, false);
  return found;
}
