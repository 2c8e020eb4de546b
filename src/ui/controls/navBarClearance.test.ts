/*
 * Checks the clearance below, within and above the range where it grows.
 */
import { expect, test } from 'vitest';
import { getNavBarClearance } from './navBarClearance';

// For 40 the share is (40 - 32) / 16 = 0.5, which keeps 20.
test.each([
  [0, 0],
  [32, 0],
  [40, 20],
  [48, 48],
  [60, 60],
])('an inset of %i keeps %i free', (inset, clearance) => {
  expect(getNavBarClearance(inset)).toBe(clearance);
});
