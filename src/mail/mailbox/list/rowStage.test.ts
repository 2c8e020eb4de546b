import { expect, test } from 'vitest';
import type { EmailListItem } from '../rows/emailListItem';
import { ROW_HEIGHT, ROW_HEIGHT_WITH_CHIPS } from '../rows/rowSize';
import { createStage, type RowStage, showRows } from './rowStage';

/** Ids below ten have chips, and those that begin with a C a code. */
const makeItems = (ids: readonly (string | number)[]) =>
  ids.map((id) => ({ id: String(id), attachments: Number(id) < 10 ? [{}] : [] }) as unknown as EmailListItem);

const letters = makeItems(Array.from({ length: 100 }, (_, index) => 100 + index));
const findCode = ({ id }: EmailListItem) => (id.startsWith('C') ? '482913' : undefined);
const height = 5 * ROW_HEIGHT;
const open = (offset = 0, items = letters) =>
  showRows(createStage(findCode), { items, offset, height, reach: 2 * ROW_HEIGHT });

const getIds = ({ cells }: RowStage) => cells.map(({ item }) => item.id).sort();
/** Where each row lies in the list. */
const getTops = ({ cells, origin }: RowStage) =>
  Object.fromEntries(cells.map(({ item, top }) => [item.id, top + origin]));

test('draws the rows around the window, and none twice for a short way', () => {
  const top = open();
  expect(getIds(top)).toEqual(['100', '101', '102', '103', '104', '105', '106', '107', '108']);
  const below = showRows(top, { offset: 3 * ROW_HEIGHT });
  expect(getIds(below)).toEqual(['101', '102', '103', '104', '105', '106', '107', '108', '109']);
  // The view of the row that left, at its old place among the others.
  expect(below.cells[0]).toMatchObject({ key: top.cells[0]!.key, item: { id: '109' } });
  expect(below.cells.slice(1)).toEqual(top.cells.slice(1));
  expect(showRows(below, { offset: 3 * ROW_HEIGHT + 10 }).cells).toBe(below.cells);
});

test('the last rows fill the window', () => {
  const last = showRows(open(), { offset: 1_000_000 });
  expect(getIds(last)).toEqual(['191', '192', '193', '194', '195', '196', '197', '198', '199']);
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

const without = (id: string) => letters.filter((item) => item.id !== id);

test.each<[string, number, readonly EmailListItem[], number, number]>([
  ['a letter arrives at the top, where it is awaited', 0, [...makeItems([1]), ...letters], 1, 0],
  ['the first letter goes', 0, without('100'), 1, 0],
  ['letters arrive above what is read', 20, [...makeItems([1, 50]), ...letters], 0, 208],
  ['a letter above what is read goes', 20, without('110'), 0, -ROW_HEIGHT],
  ['a letter far below arrives', 20, [...letters, ...makeItems([999])], 0, 0],
])('when %s, the other rows stay as they are', (_case, row, items, newRows, followed) => {
  const before = open(row * ROW_HEIGHT);
  const after = showRows(before, { items });
  expect(after.cells.filter((cell) => !before.cells.includes(cell))).toHaveLength(newRows);
  expect(after.followed).toBe(followed);
  expect(after.offset).toBe(row * ROW_HEIGHT + followed);
});

test('the rows below one that goes move up', () => {
  const after = showRows(open(20 * ROW_HEIGHT), { items: without('121') });
  expect(getTops(after)).toMatchObject({ 120: 20 * ROW_HEIGHT, 122: 21 * ROW_HEIGHT });
  expect(after.followed).toBe(0);
});

test('however much arrives, rows lie within the room above the origin', () => {
  const arriving = makeItems(Array.from({ length: 300 }, (_, index) => 1000 + index));
  let stage = open();
  for (let count = 1; count <= arriving.length; count++) {
    stage = showRows(stage, { items: [...arriving.slice(-count), ...letters] });
    expect(Math.min(...stage.cells.map(({ top }) => top))).toBeGreaterThan(-10_000);
  }
  expect(getTops(stage)).toMatchObject({ 1000: 0, 1001: ROW_HEIGHT });
});
