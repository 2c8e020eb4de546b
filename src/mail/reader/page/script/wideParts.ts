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

const PICTURES = 'img, svg, video, canvas';

const EDGES = ['padding-left', 'padding-right', 'border-left-width', 'border-right-width'];

const sum = (style: CSSStyleDeclaration, lengths: readonly string[]) =>
  lengths.reduce((total, length) => total + (Number.parseFloat(style.getPropertyValue(length)) || 0), 0);

/** The width with what stands out. */
export const getWidth = (element: HTMLElement) => Math.max(element.offsetWidth, element.scrollWidth);

const isOverflowing = ({ scrollWidth, clientWidth }: Element) => scrollWidth > clientWidth + ROUNDING;

/** Reads a length as the sender gave it. Unlike `getComputedStyle`, this tells "100%" from the pixels that it makes. */
function readLength(element: Element, property: string): { value: number; unit: string } | undefined {
  // Not all browsers know it.
  const length = element.computedStyleMap?.().get(property);
  return length && 'unit' in length ? (length as CSSUnitValue) : undefined;
}

function readPixels(element: Element, property: string, otherwise = 0): number {
  const length = readLength(element, property);
  if (!length) return otherwise;
  return length.unit === 'px' ? length.value : 0;
}

/** The width in pixels that the sender demands for an element. Zero if it adapts itself to the page. */
function readDemand(element: Element): number {
  const mostWidth = readPixels(element, 'max-width', Number.POSITIVE_INFINITY);
  return Math.max(Math.min(readPixels(element, 'width'), mostWidth), readPixels(element, 'min-width'));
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

const hasOverflowingCell = (table: HTMLTableElement) =>
  Array.from(table.rows).some(({ cells }) =>
    Array.from(cells).some((cell) => isOverflowing(cell) && getComputedStyle(cell).overflowX === 'visible'),
  );

/**
 * Finds tables whose text stands out of its column and lies on that of the next one. Once their columns adapt to their
 * content, the tables within them have to do so too.
 */
export function findStiffTables(target: HTMLElement): ReadonlySet<HTMLTableElement> {
  const tables = Array.from(target.querySelectorAll('table'));
  const stiff = tables.filter(
    (table) => getComputedStyle(table).tableLayout === 'fixed' && hasOverflowingCell(table),
  );
  return new Set(stiff.flatMap((table) => [table, ...Array.from(table.querySelectorAll('table'))]));
}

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

  const isOutside = (element: Element) => {
    const { left, right } = element.getBoundingClientRect();
    return left < page.left - ROUNDING || right > page.right + ROUNDING;
  };

  const reachesOut = (element: Element) => {
    if (isOutside(element)) return true;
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
  const search = (elements: ArrayLike<Element>, room: number, isStretched: boolean): boolean =>
    Array.from(elements).filter(
      (element) => reachesOut(element) && judge(element as HTMLElement, room, isStretched),
    ).length > 0;

  const judge = (element: HTMLElement, space: number, isStretched: boolean): boolean => {
    const style = getComputedStyle(element);
    const margins = ['margin-left', 'margin-right'].map((margin) => readPixels(element, margin));
    const room = space - margins.reduce((total, margin) => total + Math.max(0, margin), 0);
    const part = { element, room, width: getWidth(element) };
    const isWide = isOutside(element) && element.getBoundingClientRect().width > room + ROUNDING;
    if (element.matches(PICTURES)) {
      if (isWide) found.pictures.push(part);
      return isWide;
    }
    if (isWide && isOfData(element)) {
      found.tables.push(part);
      search(element.querySelectorAll(PICTURES), room, true);
      return true;
    }
    const isCell = /^table-/.test(style.display);
    const demand = readDemand(element);
    if (!isCell && demand > room + ROUNDING) {
      found.boxes.push(part);
      return true;
    }
    const gaps = style.display === 'table' ? 2 * sum(style, ['border-spacing']) : 0;
    const most = isWide ? Math.min(room, demand || room) : Math.min(room, element.offsetWidth);
    const within = most - sum(style, EDGES) - gaps;
    const remedy = findRemedy(element, style, within);
    if (remedy) found.misfits.push([element, remedy]);
    if (search(element.children, within, isStretched || isCell || remedy !== undefined) || remedy)
      return true;
    if (isStretched || isCell || !(isWide || isOverflowing(element))) return false;
    // Several parts stand beside one another.
    found.boxes.push(part);
    return true;
  };

  search(target.children, target.clientWidth, false);
  return found;
}
