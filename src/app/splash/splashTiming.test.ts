/*
 * Checks the calculated lengths and the moments at which the splash fades and finishes.
 * `runSplash` replaces the view with a fade that merely ends after a given time, and records both
 * moments in milliseconds since its start.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import darkAnimation from '@/assets/animations/splash-dark.json';
import lightAnimation from '@/assets/animations/splash-light.json';
import { getShownLength, startSplash } from './splashTiming';

// Unusable frame data gives 3200 ms before the adjustment for the theme: 2700 when dark, 3700 when
// light. The last row has 30 frames at 60 per second: 500 + 120 - 500 = 120, raised to the minimum
// of 900.
test.each([
  [darkAnimation, true, 2711],
  [lightAnimation, false, 2120],
  [{ fr: 0, op: 90 }, true, 2700],
  [{ fr: 60 }, false, 3700],
  [{ fr: 60, ip: 90, op: 90 }, false, 3700],
  [{ fr: 60, op: 30 }, true, 900],
])('the length of an animation comes from its frames (%#)', (animation, isDark, length) => {
  expect(getShownLength(animation, isDark)).toBe(length);
});

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function runSplash(fadeMs = 220) {
  const start = Date.now();
  const moments = { fade: [] as number[], finish: [] as number[] };
  const after = (delay: number, action: () => void) => {
    const timer = setTimeout(action, delay);
    return () => clearTimeout(timer);
  };
  const splash = startSplash({
    after,
    fadeOut: (onEnd) => {
      moments.fade.push(Date.now() - start);
      after(fadeMs, onEnd);
    },
    onFinish: () => moments.finish.push(Date.now() - start),
  });
  return { splash, moments };
}

// The latest of three conditions decides: the animation's end, the minimum of 900 ms, and
// readiness, for which 6000 ms is the limit. The fade's end at 220 ms comes before the settling
// timer at 420 ms, and `finish` must still be reported once.
test.each([
  ['ready at once', 2711, 0, 2711],
  ['ready before a short animation ends', 600, 500, 900],
  ['ready late', 2711, 4000, 4000],
  ['never ready', 2711, undefined, 6000],
])('fades once everything is there: %s', (_case, length, readyAt, fadeAt) => {
  const { splash, moments } = runSplash();
  splash.play(length);
  if (readyAt !== undefined) setTimeout(() => splash.setReady(true), readyAt);
  vi.advanceTimersByTime(10_000);
  expect(moments).toEqual({ fade: [fadeAt], finish: [fadeAt + 220] });
});

test('a change of the look shows the other animation whole', () => {
  const { splash, moments } = runSplash();
  splash.setReady(true);
  splash.play(2711);
  vi.advanceTimersByTime(2000);
  splash.play(2120);
  vi.advanceTimersByTime(10_000);
  // The second animation begins at 2000 and lasts 2120. The timer of the first, due at 2711, must
  // have been cancelled.
  expect(moments.fade).toEqual([4120]);
});

test('leaves without the end of its fade, and reports nothing after it was removed', () => {
  const stuck = runSplash(60_000);
  stuck.splash.setReady(true);
  stuck.splash.play(1000);
  vi.advanceTimersByTime(100_000);
  // The fade starts at 1000 and would take a minute, so the settling timer ends it at 1420. The
  // late end of the fade adds no second report.
  expect(stuck.moments.finish).toEqual([1420]);

  const removed = runSplash();
  removed.splash.setReady(true);
  removed.splash.play(1000);
  // This moment lies within the fade, which runs from 1000 to 1220. Its end still fires after
  // `stop`, but must be ignored.
  vi.advanceTimersByTime(1100);
  removed.splash.stop();
  vi.advanceTimersByTime(10_000);
  expect(removed.moments.finish).toEqual([]);
});
