import type { EmailListItem } from '../rows/emailListItem';
import { ROW_HEIGHT } from '../rows/rowSize';
import { type CodeFinder, placeRows, type RowPlaces } from './rowPlaces';

/** One row that is drawn. Its view, known by the key, goes on to another message when this one is far away. */
export interface RowCell {
  key: number;
  item: EmailListItem;
  code: string | undefined;
  /** Below the origin. */
  top: number;
}

/** What can be seen of a list. */
export interface ListWindow {
  offset: number;
  /** Zero until the list has been laid out. */
  height: number;
}

interface Shown extends ListWindow {
  items: readonly EmailListItem[];
  /** How far beyond the window rows are drawn. */
  reach: number;
}

/** What is drawn of a list. */
export interface RowStage extends Shown {
  findCode: CodeFinder;
  places: RowPlaces;
  cells: readonly RowCell[];
  /** From where the cells count. It moves with what comes and goes above them, so that they stay as they are. */
  origin: number;
  /** How far the window had to follow the rows in it, all in all. */
  followed: number;
}

/** A list is drawn before anybody knows its height. */
const USUAL_HEIGHT = 600;

/** Cells lie above the origin, too, but not further. */
export const ROOM_ABOVE = 10_000;

export const createStage = (findCode: CodeFinder): RowStage => ({
  ...{ items: [], offset: 0, height: 0, reach: 0 },
  findCode,
  places: placeRows([], findCode),
  cells: [],
  origin: 0,
  followed: 0,
});

/** The very same stage when nothing changes, and the very same cells when they are the right ones. */
export function showRows(before: RowStage, change: Partial<Shown>): RowStage {
  const isNew = (Object.keys(change) as (keyof Shown)[]).some((name) => change[name] !== before[name]);
  if (!isNew) return before;
  const hasOtherItems = change.items !== undefined && change.items !== before.items;
  const stage = hasOtherItems ? takeItems(before, { ...before, ...change }) : { ...before, ...change };
  const { items, places, offset, height, reach } = stage;
  const count = Math.ceil(((height || USUAL_HEIGHT) + 2 * reach) / ROW_HEIGHT);
  const first = Math.max(0, Math.min(places.findRow(offset - reach), items.length - count));
  const end = Math.min(items.length, first + count);
  return { ...stage, cells: fillCells(stage, first, end) };
}

/** Rows in the window stay there when the list changes, except at its top, where the user awaits new mail. */
function takeItems(before: RowStage, after: RowStage): RowStage {
  const { items, offset, origin, findCode } = after;
  const places = placeRows(items, findCode);
  const isAtTop = offset <= 0;
  const seen = before.places.findRow(offset);
  // At the top nothing has to follow: any row that is left tells how far the others have moved.
  const candidates = before.items.slice(seen, seen + (isAtTop ? before.cells.length : 1));
  const place = candidates.findIndex(({ id }) => items.some((item) => item.id === id));
  if (place === -1) return { ...after, places };
  const index = items.findIndex(({ id }) => id === candidates[place]!.id);
  const way = places.getTop(index) - before.places.getTop(seen + place);
  return {
    ...after,
    places,
    offset: isAtTop ? offset : offset + way,
    origin: Math.abs(origin + way) < ROOM_ABOVE ? origin + way : 0,
    followed: before.followed + (isAtTop ? 0 : way),
  };
}

/** Who stays keeps its view, and those that come take the views of those that go. */
function fillCells(
  { cells, items, places, origin }: RowStage,
  first: number,
  end: number,
): readonly RowCell[] {
  const coming = new Map(items.slice(first, end).map(({ id }, place) => [id, first + place]));
  const filled: RowCell[] = [];
  const fill = (key: number, index: number, before?: RowCell) => {
    const cell = {
      key,
      item: items[index]!,
      code: places.getCode(index),
      top: places.getTop(index) - origin,
    };
    const isSame = before?.item === cell.item && before.code === cell.code && before.top === cell.top;
    filled.push(isSame ? before : cell);
  };
  const free: number[] = [];
  for (const cell of cells) {
    const index = coming.get(cell.item.id);
    if (index === undefined) free.push(cell.key);
    else fill(cell.key, index, cell);
    coming.delete(cell.item.id);
  }
  let nextKey = Math.max(-1, ...cells.map(({ key }) => key)) + 1;
  for (const index of coming.values()) fill(free.shift() ?? nextKey++, index);
  const isSame = filled.length === cells.length && filled.every((cell) => cells.includes(cell));
  // A view that changed its place among the others would lose the focus.
  return isSame ? cells : filled.sort((a, b) => a.key - b.key);
}
