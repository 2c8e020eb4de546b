/*
 * Checks when the banner may show, and that taps add up in storage.
 */
import { expect, test } from 'vitest';
import { countTap, readTaps, shouldShowVpnBanner } from './vpnCampaign';

const DAY = 86_400_000;
/**
 * Large enough that a last tap at 0 lies far beyond the three-day pause.
 */
const NOW = 100 * DAY;

test.each([
  ['never tapped', 0, 0, true],
  ['tapped three days ago', 1, NOW - 3 * DAY, true],
  ['tapped a moment less than three days ago', 1, NOW - 3 * DAY + 1, false],
  ['tapped at an unknown time', 1, 0, true],
  ['tapped twice, long ago', 2, 0, false],
])('%s', (_name, tapCount, lastTappedAt, isShown) =>
  expect(shouldShowVpnBanner(tapCount, lastTappedAt, NOW)).toBe(isShown),
);

test('taps are counted on the device', () => {
  // Raises the stored count to 1, which the next call reads and increases.
  countTap(NOW);
  expect(countTap(NOW + 1)).toEqual({ tapCount: 2, lastTappedAt: NOW + 1 });
  expect(readTaps()).toEqual({ tapCount: 2, lastTappedAt: NOW + 1 });
});
