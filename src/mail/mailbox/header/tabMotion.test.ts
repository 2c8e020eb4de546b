/*
 * Checks the mark's place and the strip's offset, including progress beyond both ends and tabs not
 * yet measured.
 */
import { expect, test } from 'vitest';
import { getActivePlace, getCentredOffset } from './tabMotion';

const widths = [60, 80, 100];

// Page 1.5 is half way from tab 1 to tab 2: x = 60 + 0.5 * 80, width = 80 + 0.5 * 20.
test.each([
  [0, { x: 0, width: 60 }],
  [1, { x: 60, width: 80 }],
  [1.5, { x: 100, width: 90 }],
  [2, { x: 140, width: 100 }],
  [-0.1, { x: 0, width: 60 }],
  [2.1, { x: 140, width: 100 }],
  [3, null],
])('at page %d the mark lies at %j', (progress, place) =>
  expect(getActivePlace(widths, progress)).toEqual(place),
);

// The strip is 394 + 2 * 3 = 400 long, so the last tab's 340 + 30 - 100 = 270 is cut to 400 - 200.
test.each([
  ['the first tab', 0, 0],
  ['a tab in the middle', 160, 90],
  ['the last tab', 340, 200],
])('the strip scrolls to %s', (_name, x, offset) =>
  expect(getCentredOffset({ x, width: 60 }, [60, 100, 174, 60], 200)).toBe(offset),
);
