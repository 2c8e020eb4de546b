import type { EmailListItem } from '../rows/emailListItem';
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
  /** Whether the user has last scrolled down. */
  isForward: boolean;
  /** How far beyond the window rows are drawn in that direction. */
  reach: number;
}

interface Surroundings {
  findCode: CodeFinder;
  /** Whether somebody is at that view by keyboard. */
  keepsFocus: (key: number) => boolean;
}

/** What is drawn of a list. */
export interface RowStage extends Shown, Surroundings {
  places: RowPlaces;
  /** The rows that are drawn for certain: from the first to before the end. */
  first: number;
  end: number;
  /** Theirs, and those that wait at their old places until they are needed. */
  cells: readonly RowCell[];
  /** From where the cells count. It moves with what comes and goes above them, so that they stay as they are. */
  origin: number;
  /** How far the window had to follow the rows in it, all in all. */
  followed: number;
}

/** A list is drawn before anybody knows its height. */
const USUAL_HEIGHT = 600;
/**
 * A fling goes on while rows are drawn. With less of them ahead, a slow phone shows empty pages; with more, it draws rows
 * that the finger has already passed.
 */
const FURTHEST_REACH = 2000;
/** Rows that nobody sees yet come a few at a time, so that they never keep a finger waiting. */
const REACH_STEP = 400;
const REACH_BEHIND = 1000;

/** Cells lie above the origin, too, but not further. */
export const ROOM_ABOVE = 10_000;

export const createStage = (surroundings: Surroundings): RowStage => ({
  ...{ items: [], offset: 0, height: 0, isForward: true, reach: 0, first: 0, end: 0 },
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

/** The window has moved. Where it comes to rows that aren't drawn, it gets them before those further on. */
export function moveWindow(stage: RowStage, { offset, height }: ListWindow): RowStage {
  if (offset === stage.offset) return showRows(stage, { height });
  const { places, first, end } = stage;
  const isForward = offset > stage.offset;
  const isDrawn = places.findRow(offset) >= first && places.findRow(offset + height) < end;
  const ready = isDrawn && isForward === stage.isForward ? stage.reach : 0;
  return showRows(stage, { offset, height, isForward, reach: getNextReach(ready) });
}

/** The very same stage when nothing changes, and the very same cells when they are the right ones. */
export function showRows(before: RowStage, change: Partial<Shown>): RowStage {
  const isNew = (Object.keys(change) as (keyof Shown)[]).some((name) => change[name] !== before[name]);
  if (!isNew) return before;
  const hasOtherItems = change.items !== undefined && change.items !== before.items;
  const stage = { ...before, ...change };
  return fillStage(hasOtherItems ? takeItems(before, stage) : stage, hasOtherItems);
}

/** A row whose code has run out offers none, and is lower. */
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

/** Rows in the window stay there when the list changes, except at its top, where the user awaits new mail. */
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
  // Where all that was in sight has gone, what followed it comes up.
  const way = places.getTop(index) - (formerTop < offset + height || isAtTop ? formerTop : offset);
  return {
    ...after,
    places,
    offset: isAtTop ? offset : Math.max(0, offset + way),
    origin: Math.abs(origin + way) < ROOM_ABOVE ? origin + way : 0,
    followed: before.followed + (isAtTop ? 0 : way),
  };
}

/** Who was at a row that has gone is then at the one in its place. */
function passOnFocus({ items, places, origin, cells, keepsFocus }: RowStage): readonly RowCell[] {
  const left = cells.find(({ key }) => keepsFocus(key));
  if (!left || items.length === 0 || items.some(({ id }) => id === left.item.id)) return cells;
  const next = items[places.findRow(left.top + origin)]!;
  return cells.map((cell) => {
    if (cell === left) return { ...cell, item: next };
    return cell.item.id === next.id ? { ...cell, item: left.item } : cell;
  });
}

/** Rows that stay keep their views, and those that come take the views that are furthest away. */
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
  /** The row that has the focus keeps its view: the next key that is pressed is meant for that message. */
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
  // A view that changed its place among the others would lose the focus.
  return filled.sort((a, b) => a.key - b.key);
}
