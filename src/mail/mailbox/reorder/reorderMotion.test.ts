/*
 * Checks the calculations behind dragging with small worked cases, without gestures or frames.
 */
import { expect, test } from 'vitest';
import { getNextScroll, getSlotAt, moveToSlot, putInOrder } from './reorderMotion';

const items = ['a', 'b', 'c'].map((id) => ({ id }));
test.each([
  ['as dragged', ['c', 'a', 'b'], ['c', 'a', 'b']],
  ['without one that was removed meanwhile', ['c', 'x', 'b', 'a'], ['c', 'b', 'a']],
  ['with one that was added meanwhile at the end', ['c', 'a'], ['c', 'a', 'b']],
])('rows stand %s', (_name, ids, order) => expect(putInOrder(items, ids).map(({ id }) => id)).toEqual(order));

test.each([
  ['a', 2, ['b', 'c', 'a', 'd']],
  ['d', 0, ['d', 'a', 'b', 'c']],
  ['b', 1, ['a', 'b', 'c', 'd']],
])('%s moves to slot %d', (id, slot, order) =>
  expect(moveToSlot(['a', 'b', 'c', 'd'], id, slot)).toEqual(order),
);

// With rows of 48 the slot changes at half a row: 23 / 48 rounds to 0 and 24 / 48 to 1. 900 would
// give 19 and is held at the last slot, 3.
test.each([
  [-200, 0],
  [23, 0],
  [24, 1],
  [71, 1],
  [900, 3],
])('a row at %d lies over slot %d', (offset, slot) => expect(getSlotAt(offset, 48, 4)).toBe(slot));

/**
 * The zones are 90 deep, so the list scrolls for a finger above 190 or below 710, by 9 a frame. 4
 * - 9 stops at 0, and 298 + 9 stops at 300.
 */
const area = { top: 100, bottom: 800, end: 300 };
test.each([
  ['the middle', 150, 400, area, 150],
  ['the upper edge', 150, 189, area, 141],
  ['the lower edge', 150, 711, area, 159],
  ['the upper edge of the first rows', 4, 100, area, 0],
  ['the lower edge of the last rows', 298, 790, area, 300],
  ['an edge of a list that is wholly in sight', 0, 790, { ...area, end: 0 }, 0],
])('a finger at %s', (_name, scrollY, fingerY, where, next) =>
  expect(getNextScroll(scrollY, fingerY, where)).toBe(next),
);
