/*
 * Checks which windows have a strip and where, and when it changes the insets of bars at the
 * bottom.
 */
import { expect, test } from 'vitest';
import { getBottomEdgeSideInsets, getDuoStrip } from './duoLayout';

// 467 by 677 is one point off 466 by 678 each way and still matches, but 468 is two off and
// doesn't. With insets on both sides the right one decides. A left inset counts only at 678 by
// 466, hence the last null.
test.each([
  [467, 677, { left: 0, right: 20 }, { edge: 'right', width: 20, top: 170, bottom: 0 }],
  [678, 466, { left: 30, right: 20 }, { edge: 'right', width: 20, top: 0, bottom: 82 }],
  [678, 466, { left: 30, right: 0 }, { edge: 'left', width: 30, top: 84, bottom: 0 }],
  [678, 466, { left: 0, right: 0 }, null],
  [468, 678, { left: 0, right: 20 }, null],
  [951, 669, { left: 20, right: 0 }, null],
])('a window of %i by %i with %o has the strip %o', (width, height, insets, strip) => {
  expect(getDuoStrip(width, height, insets)).toEqual(strip);
});

test('only a strip that reaches the bottom edge frees its side there', () => {
  const insets = { left: 10, right: 20 };
  const strip = { edge: 'right', width: 20, top: 0 } as const;
  expect(getBottomEdgeSideInsets(null, insets)).toEqual(insets);
  expect(getBottomEdgeSideInsets({ ...strip, bottom: 82 }, insets)).toEqual(insets);
  expect(getBottomEdgeSideInsets({ ...strip, bottom: 0 }, insets)).toEqual({ left: 10, right: 0 });
});
