import {
  findSqueezed,
  hasContent,
  hasTextBeside,
  isCutOff,
  NARROW_COLUMN,
  readTextSize,
} from './seenContent';
import type { StyleChanges } from './styleChanges';
import { findWideParts, getWidth, isTooWide, type WidePart } from './wideParts';

/** In pixels. An empty margin may exceed the page by this much. */
export const FIT_SLACK_PX = 30;
/** In pixels. If the text of a table became smaller than this, the table is scrolled sideways instead. */
const SMALLEST_TEXT = 9;

/**
 * Makes parts of a message narrower that are wider than its page, so that the text beside them keeps its size. Returns
 * the width that the message still needs: more than that of the page if it is one page of a fixed width, such as a
 * newsletter for large screens.
 */
export function narrowParts(target: HTMLElement, minScale: number, changes: StyleChanges): number {
  const view = target.clientWidth;
  const area = target.getBoundingClientRect();
  const { pictures, boxes, misfits } = findWideParts(target);
  const pages = boxes.filter(
    ({ element, room, width }) =>
      hasContent(element) && (width > room + FIT_SLACK_PX || isCutOff(element, area)),
  );
  const isPage = new Set(pages.map(({ element }) => element));
  if (pages.length > 0 && !hasTextBeside(target, isPage)) {
    const needed = Math.max(...pages.map(({ width, room }) => width + view - room));
    hold([...pictures, ...boxes.filter(({ element }) => !isPage.has(element))], changes, needed - view);
    return needed;
  }

  hold([...boxes, ...pictures], changes);
  for (const [element, styles] of misfits) changes.make(element, styles);
  const unfit = pages.filter(
    ({ element, room }) => getWidth(element) > room + 1 || findSqueezed(element).length > 0,
  );
  for (const { element, room, width } of unfit) {
    changes.make(element, { 'max-width': 'none', zoom: String(Math.max(minScale, room / width)) });
  }
  // Tables that fit now were only as wide as the parts above.
  if (isTooWide(target)) narrowTables(findWideParts(target).tables, changes);
  const isFitting = target.scrollWidth <= view + FIT_SLACK_PX && !isCutOff(target, area);
  return !isTooWide(target) || isFitting ? view : target.scrollWidth;
}

/** Gives parts at most their place on the page. `excess` is the width by which the page itself exceeds the view. */
function hold(parts: readonly WidePart[], changes: StyleChanges, excess = 0): void {
  for (const { element, room } of parts) {
    const width = `${room + excess}px`;
    changes.make(element, { 'box-sizing': 'border-box', 'max-width': width, 'min-width': '0' });
  }
}

function narrowTables(tables: readonly WidePart[], changes: StyleChanges): void {
  hold(tables, changes);
  const columns = tables.flatMap(({ element, width }) =>
    getWidth(element) < width ? findSqueezed(element) : [],
  );
  for (const column of columns) changes.make(column, { 'min-width': `${NARROW_COLUMN}px` });
  const scaled = tables.map(({ element, room }) => {
    const scale = room / getWidth(element);
    return { element, scale, textSize: scale * readTextSize(element) };
  });
  for (const { element, scale, textSize } of scaled) {
    if (scale >= 1) continue;
    if (textSize >= SMALLEST_TEXT) changes.make(element, { zoom: String(scale) });
    else changes.make(element, { display: 'block', width: 'auto', overflow: 'auto hidden' });
  }
}
