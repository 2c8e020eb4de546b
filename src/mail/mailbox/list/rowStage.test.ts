/*
 * Runs the row stage on made-up lists, without drawing anything, and checks which rows it chooses,
 * where they lie and which views they get. Here open builds the first stage; moveWindow, showRows
 * and dropOldCodes each take a stage and return the next one, so a test can compare the two.
 * Several tests compare cells by identity, because a cell that is still right must remain the same
 * object.
 */
import { expect, test } from 'vitest';
import type { EmailListItem } from '../rows/emailListItem';
import { ROW_HEIGHT, ROW_HEIGHT_WITH_CHIPS } from '../rows/rowSize';
import { createStage, dropOldCodes, moveWindow, type RowStage, showRows } from './rowStage';

/** Rows with a number below ten have attachments, and those whose id begins with C have a code. */
const makeItems = (ids: readonly (string | number)[]) =>
  ids.map((id) => ({ id: String(id), attachments: Number(id) < 10 ? [{}] : [] }) as unknown as EmailListItem);

const messages = makeItems(Array.from({ length: 100 }, (_, index) => 100 + index));
/**
 * Number('C1') is not a number and so not below ten: a row with a code has no attachments here,
 * and is higher because of the code alone.
 */
const findCode = ({ id }: EmailListItem) => (id.startsWith('C') ? '482913' : undefined);
const height = 5 * ROW_HEIGHT;
const open = (offset = 0, items = messages, focused?: number) =>
  showRows(createStage({ findCode, keepsFocus: (key) => key === focused }), {
    items,
    offset,
    height,
    reach: 2 * ROW_HEIGHT,
  });

const getIds = ({ cells }: RowStage) => cells.map(({ item }) => item.id).sort();
/** Where each row lies in the list. */
const getTops = ({ cells, origin }: RowStage) =>
  Object.fromEntries(cells.map(({ item, top }) => [item.id, top + origin]));

const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => String(first + index));

test('rows that come near the window reuse the views of the furthest ones', () => {
  const top = open();
  expect(getIds(top)).toEqual(range(100, 107));
  // Rows 101 and 106, at the edges of the new window, are drawn already, so the reach of two rows
  // is kept and grows by 400.
  const below = moveWindow(top, { offset: ROW_HEIGHT, height });
  expect(getIds(below)).toEqual(range(100, 112));
  expect(moveWindow(below, { offset: ROW_HEIGHT, height })).toBe(below);

  // Row 125 isn't drawn yet, so the reach starts again at 400. The 13 views with the keys 0 to 12
  // are reused, and the 15 rows need only 13 and 14 as new keys.
  const far = moveWindow(below, { offset: 20 * ROW_HEIGHT, height });
  expect(getIds(far)).toEqual(range(115, 129));
  expect(far.cells.map(({ key }) => key)).toEqual(range(0, 14).map(Number));
  const on = moveWindow(far, { offset: 21 * ROW_HEIGHT, height });
  expect(on.cells.filter((cell) => far.cells.includes(cell)).length).toBeGreaterThan(10);
});

test('a list that ends above the window shows its last rows', () => {
  expect(getIds(moveWindow(open(), { offset: 1_000_000, height }))).toContain('199');
});

test('rows with chips push the others down', () => {
  const stage = open(0, makeItems([1, 'C1', 100, 101]));
  expect(getTops(stage)).toEqual({
    1: 0,
    C1: ROW_HEIGHT_WITH_CHIPS,
    100: 2 * ROW_HEIGHT_WITH_CHIPS,
    101: 2 * ROW_HEIGHT_WITH_CHIPS + ROW_HEIGHT,
  });
  expect(stage.places.getListHeight()).toBe(2 * ROW_HEIGHT_WITH_CHIPS + 2 * ROW_HEIGHT);
});

test('when a code expires its chip disappears, and the rows below move up', () => {
  const codes = new Map([['C1', '482913']]);
  const findOpen = ({ id }: EmailListItem) => codes.get(id);
  const items = makeItems(['C1', 100, 101]);
  const before = showRows(createStage({ findCode: findOpen, keepsFocus: () => false }), { items, height });
  expect(dropOldCodes(before)).toBe(before);
  codes.clear();
  // Places remember the codes that they have found, so the rows must be measured anew before this
  // one becomes lower.
  const after = dropOldCodes(before);
  expect(after.cells.map(({ code }) => code)).toEqual([undefined, undefined, undefined]);
  expect(getTops(after)).toEqual({ C1: 0, 100: ROW_HEIGHT, 101: 2 * ROW_HEIGHT });
});

const without = (id: string) => messages.filter((item) => item.id !== id);

// The numbers are the row at the window's upper edge, the count of cells that are not the same
// objects as before, and the distance that the scroll position follows. When 120 goes from the
// edge, 117 comes in, and 118 and 119 change because they lie above the gap: three cells. When 115
// to 129 go, 130 takes the place at the edge, so the window moves from row 20 to row 15.
test.each<[string, number, readonly EmailListItem[], number, number]>([
  ['a message arrives at the top, where it is awaited', 0, [...makeItems([1]), ...messages], 1, 0],
  ['the first message goes', 0, without('100'), 1, 0],
  ['messages arrive above what is read', 20, [...makeItems([1, 50]), ...messages], 0, 208],
  ['a message above what is read goes', 20, without('110'), 0, -ROW_HEIGHT],
  ['a message far below arrives', 20, [...messages, ...makeItems([999])], 0, 0],
  ['the uppermost message in sight goes', 20, without('120'), 3, -ROW_HEIGHT],
  [
    'all in sight go, and five above',
    20,
    [...messages.slice(0, 15), ...messages.slice(30)],
    10,
    -5 * ROW_HEIGHT,
  ],
])('when %s, the other rows stay as they are', (_case, row, items, newRows, followed) => {
  const before = open(row * ROW_HEIGHT);
  const after = showRows(before, { items });
  expect(after.cells.filter((cell) => !before.cells.includes(cell))).toHaveLength(newRows);
  expect(after.followed).toBe(followed);
  expect(after.offset).toBe(row * ROW_HEIGHT + followed);
});

test('the rows below a removed one move up', () => {
  const after = showRows(open(20 * ROW_HEIGHT), { items: without('121') });
  expect(getTops(after)).toMatchObject({ 120: 20 * ROW_HEIGHT, 122: 21 * ROW_HEIGHT });
  expect(after.followed).toBe(0);
});

test('the focus stays with its row, and goes to the next one when that row leaves', () => {
  // The first rows get their keys in order, so the view with key 2 shows 102.
  const focused = 2;
  const getFocused = ({ cells }: RowStage) => cells.find(({ key }) => key === focused)?.item.id;
  const start = open(0, messages, focused);
  expect(getFocused(start)).toBe('102');
  expect(getFocused(showRows(start, { items: without('102') }))).toBe('103');
  const short = open(0, messages.slice(0, 3), focused);
  expect(getFocused(showRows(short, { items: messages.slice(0, 2) }))).toBe('101');

  const far = moveWindow(start, { offset: 50 * ROW_HEIGHT, height });
  expect(getFocused(far)).toBe('102');
  expect(getTops(far)[102]).toBe(2 * ROW_HEIGHT);
  // Row 102 is far outside the window here. Its view is kept nevertheless, and gets the row's new
  // position.
  const fresh = showRows(far, { items: [...makeItems([99]), ...messages] });
  expect(getFocused(fresh)).toBe('102');
});

test('rows stay within the space above the origin, however many messages arrive', () => {
  const arriving = makeItems(Array.from({ length: 300 }, (_, index) => 1000 + index));
  let stage = open();
  for (let count = 1; count <= arriving.length; count++) {
    // Each new row goes in front and moves the origin by its height. Where the origin would reach
    // 10,000 it returns to 0, and the cells are measured from there.
    stage = showRows(stage, { items: [...arriving.slice(-count), ...messages] });
    expect(Math.min(...stage.cells.map(({ top }) => top))).toBeGreaterThan(-10_000);
  }
  expect(getTops(stage)).toMatchObject({ 1000: 0, 1001: ROW_HEIGHT });
});
