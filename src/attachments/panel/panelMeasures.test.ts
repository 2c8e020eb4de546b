/*
 * Checks the panel's measures with plain numbers: the fold at both ends, the shrinkage per row and
 * the limit of the list.
 */
import { expect, test } from 'vitest';
import { getFold, getListLimit, getShrinkage } from './panelMeasures';

const place = { windowWidth: 392, height: 368, bottom: 24, pillWidth: 100, pillCenterX: 250 };

test('folded, the panel covers the pill exactly; unfolded, it is at its own place', () => {
  const { scaleX, scaleY, x, y } = getFold(0, place);
  expect(360 * scaleX).toBeCloseTo(100);
  expect(368 * scaleY).toBeCloseTo(48);
  expect(196 + x).toBe(250);
  // Measured from the container's lower edge: the centre of the panel, moved down.
  expect(24 + 48 + 10 + 184 - y).toBe(24 + 24);
  expect(getFold(1, place)).toEqual({ scaleX: 1, scaleY: 1, x: 0, y: 0 });
});

test.each([
  [7, 0],
  [6, 0],
  [5, 60],
  [1, 60],
])('one of %i rows less makes it %i lower', (count, less) => expect(getShrinkage(count)).toBe(less));

// With the pill at 72 the panel starts at 130, so the lowest window leaves 392 - 28 - 10 - 130 -
// 64 = 160. The other two leave more than 304 and are capped.
test.each([
  [850, 304],
  [640, 304],
  [392, 160],
])('in a window %i high the list takes %i', (windowHeight, limit) =>
  expect(getListLimit(72, windowHeight, 28)).toBe(limit),
);
