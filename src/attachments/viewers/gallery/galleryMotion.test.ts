/*
 * Checks the pure functions behind the gallery's movement with plain numbers, without gestures or
 * animations.
 */
import { expect, test } from 'vitest';
import { fitInto, getNextPage, getPanRoom, isThrownAway, resistEnds, zoomAround } from './galleryMotion';

const SCREEN = { width: 400, height: 800 };

// The columns are position, velocity, expected page and starting page, which is 2 if left out. In
// "a fling back" the speed of -1 opposes the offset of 0.6, so it doesn't count as a fling and
// rounding leads to 3.
test.each([
  ['a little way', 2.3, 0, 2],
  ['more than half', 2.6, 0, 3],
  ['a fling', 2.1, 1, 3],
  ['a fling back', 2.6, -1, 3],
  ['two pages at once', 4, 3, 3],
  ['beyond the last', 4.2, 2, 4, 4],
  ['before the first', -0.2, -2, 0, 0],
])('%s: from %f at speed %f the gallery rests at page %i', (_way, position, velocity, next, page = 2) =>
  expect(getNextPage(position, page, 5, velocity)).toBe(next),
);

// Dividing the distance from the picture's centre by the zoom gives the touched point in the
// unzoomed picture, which must be equal before and after.
test('what lies under the fingers stays there while the picture grows', () => {
  const before = { x: 10, y: -20, zoom: 1.5 };
  const from = { x: 100, y: 50 };
  const to = { x: 90, y: 70 };
  const after = zoomAround(before, 3, from, to);
  expect((to.x - after.x) / 3).toBeCloseTo((from.x - before.x) / 1.5);
  expect((to.y - after.y) / 3).toBeCloseTo((from.y - before.y) / 1.5);
});

test('an enlarged picture moves only as far as it is larger than the screen', () => {
  const wide = fitInto({ width: 4000, height: 1000 }, SCREEN);
  expect(wide).toEqual({ width: 400, height: 100 });
  // Four times 400 is 1600, which exceeds the screen by 1200, so 600 to each side. The height of
  // 400 still fits into 800.
  expect(getPanRoom(wide, 4, SCREEN)).toEqual({ x: 600, y: 0 });
});

test('the ends give way less than the finger moves', () => {
  expect([resistEnds(-1, 3), resistEnds(1.5, 3), resistEnds(3, 3)]).toEqual([-0.3, 1.5, 2.3]);
});

// The limit is 0.14 * 800 = 112, so 60 stays and 140 leaves. At a speed of 1500 only the direction
// counts.
test.each([
  [60, 0, false],
  [-140, 0, true],
  [30, 1500, true],
  [140, -1500, false],
])('a picture dragged by %i at speed %i leaves: %s', (distance, velocity, leaves) =>
  expect(isThrownAway(distance, velocity, SCREEN.height)).toBe(leaves),
);
