/*
 * Places a 32-high button in sheets of several heights; both tops include the same 50, which
 * cancels out of the expected values.
 */
import { expect, test } from 'vitest';
import { getMenuTop } from './menuTop';

test.each([
  ['below its button', 500, 100, 140],
  ['above it at the end of the sheet', 500, 400, 230],
  ['as high as it goes in a short sheet', 250, 100, 8],
  ['no lower than it fits', 300, 320, 130],
])('a menu opens %s', (_where, height, buttonTop, top) => {
  // In the last case the spot above the button would be 320 - 162 - 8 = 150, but the sheet allows
  // at most 300 - 162 - 8 = 130.
  expect(getMenuTop({ top: 50 + buttonTop, height: 32 }, { top: 50, height })).toBe(top);
});
