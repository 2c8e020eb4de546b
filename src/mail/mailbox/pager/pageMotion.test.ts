/*
 * Checks the arithmetic of following the finger, choosing the resting page and timing the
 * animation, with 4 as the index of the last page.
 */
import { expect, test } from 'vitest';
import { getRestingPage, getSettlingTime, resistOverdrag } from './pageMotion';

test.each([
  ['a slow finger, less than half way', 1.4, 0.1, 1],
  ['a slow finger, more than half way', 1.6, 0.1, 2],
  ['a fling onwards', 1.1, 2, 2],
  ['a fling back', 1.9, -2, 1],
  ['a fling beyond the last page', 4.1, 3, 4],
  ['a fling before the first page', -0.1, -3, 0],
])('%s rests at the right page', (_name, position, speed, page) => {
  expect(getRestingPage(position, speed, 4)).toBe(page);
});

test('pages between the ends follow the finger exactly, beyond them ever less', () => {
  expect(resistOverdrag(2.3, 4)).toBe(2.3);
  // Just past an edge the page covers about half of the finger's way.
  expect(resistOverdrag(-0.01, 4)).toBeCloseTo(-0.005, 3);
  expect(resistOverdrag(5, 4)).toBeLessThan(4.18);
  expect(resistOverdrag(5, 4)).toBeGreaterThan(resistOverdrag(4.5, 4));
});

test('after a quick swipe the page moves on quickly, after a slow one calmly', () => {
  // 3000 * 0.5 / 6 gives 250. Without speed the result is cut to 360, and 3000 * 0.1 / 9, about
  // 33, is raised to 160.
  expect(getSettlingTime(0.5, 6)).toBe(250);
  expect(getSettlingTime(0.5, 0)).toBe(360);
  expect(getSettlingTime(0.1, 9)).toBe(160);
});
