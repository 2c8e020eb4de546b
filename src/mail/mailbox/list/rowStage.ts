import type { EmailListItem } from '../rows/emailListItem';
import { type CodeFinder, placeRows, type RowPlaces } from './rowPlaces';

/** A drawn row. `key` identifies its view, which is reused for another message when this row is far away. */
interface RowCell {
  key: number;
  item: EmailListItem;
  code: string | undefined;
  /** The distance below the origin. */
  top: number;
}

/** The visible part of a list. */
export interface ListWindow {
  offset: number;
  /** Zero until the list has been laid out. */
  height: number;
}

interface Shown extends ListWindow {
  items: readonly EmailListItem[];
  /** Whether the user has last scrolled down. */
  isForward: boolean;
  /** How far beyond the window rows are drawn in that direction. */
  reach: number;
}

interface Surroundings {
  findCode: CodeFinder;
  /** Whether that view has the keyboard's focus. */
  keepsFocus: (key: number) => boolean;
}

/** Which rows of a long list are drawn, at which positions, and in which views. */
export interface RowStage extends Shown, Surroundings {
  places: RowPlaces;
  /** The rows that must be drawn: from `first` up to, but without, `end`. */
  first: number;
  end: number;
  /**
   * The drawn rows. Beside those from `first` to `end` these are rows that have scrolled away and whose views wait to
   * be reused.
   */
  cells: readonly RowCell[];
  /**
   * The position from which the cells' positions are measured. When rows are added or removed above, only the origin
   * moves, and the cells stay unchanged.
   */
  origin: number;
  /** The sum of all distances by which visible rows have moved, and the scroll position with them. */
  followed: number;
}

/** Assumed until the list has been laid out. */
const USUAL_HEIGHT = 600;
/**
 * How far ahead rows are drawn. With less, a fast fling on a slow phone reaches empty space; with more, the phone draws
 * rows that the fling has already passed.
 */
const FURTHEST_REACH = 2000;
/** Rows outside the visible part are drawn a few at a time, so that the list answers touches at once. */
const REACH_STEP = 400;
const REACH_BEHIND = 1000;

/** How far above the origin cells may lie. */
export const ROOM_ABOVE = 10_000;

export const createStage = (surroundings: Surroundings): RowStage => ({
  items: [],
  offset: 0,
  height: 0,
  isForward: true,
  reach: 0,
  first: 0,
  end: 0,
  ...surroundings,
  places: placeRows([], surroundings.findCode),
  cells: [],
  origin: 0,
  followed: 0,
});

export const isAllDrawn = ({ reach }: RowStage): boolean => reach === FURTHEST_REACH;

const getNextReach = (reach: number) => Math.min(FURTHEST_REACH, reach + REACH_STEP);

export const drawFurther = (stage: RowStage): RowStage =>
  showRows(stage, { reach: getNextReach(stage.reach) });

/**
 * For a scroll. If it reaches rows that aren't drawn yet, the visible ones are drawn first and the distant ones later.
 */
export function moveWindow(stage: RowStage, { offset, height }: ListWindow): RowStage {
  if (offset === stage.offset) return showRows(stage, { height });
  const { places, first, end } = stage;
  const isForward = offset > stage.offset;
  const isDrawn = places.findRow(offset) >= first && places.findRow(offset + height) < end;
  const ready = isDrawn && isForward === stage.isForward ? stage.reach : 0;
  return showRows(stage, { offset, height, isForward, reach: getNextReach(ready) });
}

/** Returns the same stage object when nothing changes, and the same `cells` when they are still the right ones. */
export function showRows(before: RowStage, change: Partial<Shown>): RowStage {
  const isNew = (Object.keys(change) as (keyof Shown)[]).some((name) => change[name] !== before[name]);
  if (!isNew) return before;
  const hasOtherItems = change.items !== undefined && change.items !== before.items;
  const stage = { ...before, ...change };
  return fillStage(hasOtherItems ? takeItems(before, stage) : stage, hasOtherItems);
}

/** Removes codes that have expired. Their rows become lower. */
export function dropOldCodes(stage: RowStage): RowStage {
  const { cells, findCode } = stage;
  const isOld = ({ item, code }: RowCell) => code !== undefined && findCode(item) === undefined;
  return cells.some(isOld) ? fillStage(takeItems(stage, stage), true) : stage;
}

function fillStage(stage: RowStage, hasOtherItems: boolean): RowStage {
  const { items, places, offset, height, isForward, reach } = stage;
  const behind = Math.min(reach, REACH_BEHIND);
  const first = places.findRow(offset - (isForward ? behind : reach));
  const last = places.findRow(offset + (height || USUAL_HEIGHT) + (isForward ? reach : behind));
  const end = Math.min(items.length, last + 1);
  return { ...stage, first, end, cells: fillCells({ ...stage, first, end }, hasOtherItems) };
}

/**
 * Keeps the visible rows in place when the list changes. At the top of the list they move instead, so that new mail is
 * seen.
 */
function takeItems(before: RowStage, after: RowStage): RowStage {
  const { items, offset, height, origin, findCode } = after;
  const places = placeRows(items, findCode);
  const isAtTop = offset <= 0;
  const seen = before.places.findRow(offset);
  const isLeft = ({ id }: EmailListItem) => items.some((item) => item.id === id);
  const kept = before.items.findIndex((item, index) => index >= seen && isLeft(item));
  if (kept === -1) return { ...after, places };
  const index = items.findIndex(({ id }) => id === before.items[kept]!.id);
  const formerTop = before.places.getTop(kept);
  // If all visible rows have gone, the next remaining row takes their place.
  const way = places.getTop(index) - (formerTop < offset + height || isAtTop ? formerTop : offset);
  return {
    ...after,
    places,
    offset: isAtTop ? offset : Math.max(0, offset + way),
    origin: Math.abs(origin + way) < ROOM_ABOVE ? origin + way : 0,
    followed: before.followed + (isAtTop ? 0 : way),
  };
}

/** When the row with the keyboard's focus leaves the list, its view shows the row that takes its place. */
function passOnFocus({ items, places, origin, cells, keepsFocus }: RowStage): readonly RowCell[] {
  const left = cells.find(({ key }) => keepsFocus(key));
  if (!left || items.length === 0 || items.some(({ id }) => id === left.item.id)) return cells;
  const next = items[places.findRow(left.top + origin)]!;
  return cells.map((cell) => {
    if (cell === left) return { ...cell, item: next };
    return cell.item.id === next.id ? { ...cell, item: left.item } : cell;
  });
}

/** Rows that stay keep their views. New rows reuse the views that are furthest from the visible part. */
function fillCells(stage: RowStage, hasOtherItems: boolean): readonly RowCell[] {
  const { items, places, origin, offset, first, end, cells } = stage;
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
  const coming = new Map(items.slice(first, end).map(({ id }, place) => [id, first + place]));
  const free: RowCell[] = [];
  for (const cell of hasOtherItems ? passOnFocus(stage) : cells) {
    const index = coming.get(cell.item.id);
    if (index === undefined) free.push(cell);
    else fill(cell.key, index, cell);
    coming.delete(cell.item.id);
  }
  if (coming.size === 0 && !hasOtherItems) return cells;

  const getDistance = ({ top }: RowCell) => Math.abs(top + origin - offset);
  free.sort((a, b) => getDistance(b) - getDistance(a));
  let nextKey = Math.max(-1, ...cells.map(({ key }) => key)) + 1;
  /** Never reuses the view that has the focus: the next key press is meant for its message. */
  const takeView = () => {
    const place = free.findIndex(({ key }) => !stage.keepsFocus(key));
    return place === -1 ? nextKey++ : free.splice(place, 1)[0]!.key;
  };
  for (const index of coming.values()) fill(takeView(), index);
  for (const cell of free) {
    const index = hasOtherItems ? items.findIndex(({ id }) => id === cell.item.id) : 0;
    if (!hasOtherItems) filled.push(cell);
    else if (index !== -1) fill(cell.key, index, cell);
  }
  // In the order of their keys: React would move the elements otherwise, and a moved element loses the focus.
  return filled.sort((a, b) => a.key - b.key);
}
