/*
 * Checks a whole shower made with real random numbers, so the expectations have to hold for
 * whatever values come up.
 */
import { expect, test } from 'vitest';
import { CONFETTI_COLORS, makeConfetti } from './confettiPieces';

test('confetti flies up from both lower corners, and fades at the end', () => {
  const show = { colors: CONFETTI_COLORS, countPerSide: 40, duration: 3.2, width: 392, height: 850 };
  const pieces = makeConfetti(show);
  expect(pieces).toHaveLength(80);
  for (const [index, { x, y, points, fade }] of pieces.entries()) {
    // Even pieces start 8 left of the window, odd ones at 392 + 8 = 400.
    expect([x[0], y[0]]).toEqual([index % 2 === 0 ? -8 : 400, 860]);
    expect(Math.min(...y)).toBeLessThan(600);
    expect(points).toHaveLength(25);
    expect(fade.points).toEqual([...fade.points].sort((a, b) => a - b));
  }
});
