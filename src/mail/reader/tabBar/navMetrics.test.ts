/*
 * Checks that the gap shrinks from 24 to 10 as a larger share of the inset is cleared.
 */
import { expect, test } from 'vitest';
import { getReaderTabBarNavMetrics } from './navMetrics';

test.each([
  [0, 0, 24],
  [32, 0, 24],
  [40, 20, 17],
  [48, 48, 10],
])('a bottom inset of %i lifts the bar by %i above a gap of %i', (inset, clearance, gap) => {
  expect(getReaderTabBarNavMetrics(inset)).toEqual({ clearance, gap });
});
