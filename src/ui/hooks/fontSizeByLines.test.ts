/*
 * Checks the search for a font size at and beyond its limits.
 */
import { expect, test } from 'vitest';
import { getFontSizeByLines } from './fontSizeByLines';

// At size 34 a line holds floor(500 / 34) = 14 characters, so 15 characters need size 33. Its line
// height, 49.5, rounds to 50.
test.each([
  ['a short text', 10, 1, 15, 34, 34, 51],
  ['one character too many for the largest size', 15, 1, 15, 34, 33, 50],
  ['two lines', 40, 2, 15, 34, 25, 38],
  ['far too long', 200, 2, 15, 34, 15, 23],
  ['one that only the smallest size would hold', 33, 1, 15, 34, 15, 23],
  ['no text', 0, 1, 15, 34, 34, 51],
  ['limits the wrong way round, and it fits', 10, 1, 40, 34, 34, 51],
  ['limits the wrong way round, and it does not fit', 100, 1, 40, 34, 40, 60],
])('font size of %s', (_, length, lines, min, max, fontSize, lineHeight) => {
  expect(getFontSizeByLines('x'.repeat(length), lines, min, max)).toEqual({ fontSize, lineHeight });
});
