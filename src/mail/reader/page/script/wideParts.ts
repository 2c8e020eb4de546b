/** An element that is wider than the place that the page has for it. */
export interface WidePart<Kind extends HTMLElement = HTMLElement> {
  element: Kind;
  /** The width of that place. */
  room: number;
}

export interface WideParts {
  pictures: WidePart<HTMLImageElement>[];
  /** Texts that don't wrap. */
  lines: HTMLElement[];
  /** Tables of data. */
  tables: WidePart<HTMLTableElement>[];
  /** Tables whose columns don't adapt to their content, so that it stands out. */
  stiffTables: HTMLElement[];
  /** Boxes with a width in pixels, such as a newsletter for large screens. */
  boxes: WidePart[];
}

/** In pixels. Browsers round the widths of boxes. */
const ROUNDING = 1;
/** A table with a width in pixels and fewer columns than this rather arranges a page than data. */
const DATA_COLUMNS = 4;

const MARGINS = ['margin-left', 'margin-right'];
const EDGES = ['padding-left', 'padding-right', 'border-left-width', 'border-right-width'];

/** Leaves out negative margins: browsers also calculate one where a box is wider than its place. */
const sum = (style: CSSStyleDeclaration, lengths: readonly string[]) =>
  lengths.reduce(
    (total, length) => total + Math.max(0, Number.parseFloat(style.getPropertyValue(length)) || 0),
    0,
  );

/** The width in pixels that the sender demands for an element. Zero if it adapts itself to the page. */
function readDemand(element: Element): number {
  // Unlike `getComputedStyle`, this tells "100%" from the pixels that it makes. Not all browsers know it.
  const styles = element.computedStyleMap?.();
  if (!styles) return 0;
  const read = (property: string, otherwise: number) => {
    const length = styles.get(property);
    if (length instanceof CSSUnitValue) return length.unit === 'px' ? length.value : 0;
    return otherwise;
  };
  return Math.max(Math.min(read('width', 0), read('max-width', Infinity)), read('min-width', 0));
}

function isOfData(table: HTMLTableElement): boolean {
  if (table.querySelector('table')) return false;
  const columns = Math.max(...Array.from(table.rows, ({ cells }) => cells.length));
  return columns >= DATA_COLUMNS || (columns > 1 && readDemand(table) === 0);
}

const words = document.createRange();

const hasStiffLine = (element: HTMLElement, { whiteSpace }: CSSStyleDeclaration, room: number) =>
  /^(?:nowrap|pre)$/.test(whiteSpace) &&
  Array.from(element.childNodes).some((node) => {
    if (node.nodeType !== Node.TEXT_NODE) return false;
    words.selectNodeContents(node);
    return words.getBoundingClientRect().width > room + ROUNDING;
  });

const isOverflowing = ({ scrollWidth, clientWidth }: HTMLElement) => scrollWidth > clientWidth + ROUNDING;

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
  const found: WideParts = { pictures: [], lines: [], tables: [], stiffTables: [], boxes: [] };
  const page = target.getBoundingClientRect();
  const turned = findTurned(target);

  const reachesOut = (element: HTMLElement) => {
    const { left, right } = element.getBoundingClientRect();
    if (left < page.left - ROUNDING || right > page.right + ROUNDING) return true;
    // Inline elements have no width of their own.
    if (element.clientWidth === 0) return element.childElementCount > 0;
    // What a box cuts off or scrolls doesn't widen the page.
    if (isOverflowing(element)) return getComputedStyle(element).overflowX === 'visible';
    return turned.some((part) => element.contains(part));
  };

  const search = (around: Element, space: number) => {
    for (const element of Array.from(around.children)) {
      if (!(element instanceof HTMLElement) || !reachesOut(element)) continue;
      const style = getComputedStyle(element);
      const room = space - sum(style, MARGINS);
      const isTooWide = element.offsetWidth > room + ROUNDING;
      if (element instanceof HTMLImageElement) {
        if (isTooWide) found.pictures.push({ element, room });
        continue;
      }
      if (isTooWide && element instanceof HTMLTableElement && isOfData(element)) {
        found.tables.push({ element, room });
      } else if (!/^table-/.test(style.display) && readDemand(element) > room + ROUNDING) {
        found.boxes.push({ element, room });
        continue;
      }
      if (style.tableLayout === 'fixed' && isOverflowing(element)) found.stiffTables.push(element);
      const gaps = style.display === 'table' ? 2 * sum(style, ['border-spacing']) : 0;
      const within = room - sum(style, EDGES) - gaps;
      if (hasStiffLine(element, style, within)) found.lines.push(element);
      search(element, within);
    }
  };
  search(target, target.clientWidth);
  return found;
}
