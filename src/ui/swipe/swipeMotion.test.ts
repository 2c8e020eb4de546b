/*
 * Checks the numbers of the swipe rules from a touch's first movement to its release. The tables
 * call the functions directly, without a gesture or a component. The open widths 80 and 212 from
 * the first table are the inputs of the later ones, and the thresholds 152 and 284 that follow
 * from them in a window of 392 are used again for the releases.
 */
import { expect, test } from 'vitest';
import {
  applyPostArmResistance,
  getSwipeActionGeometry,
  getSwipeCommitThreshold,
  getSwipeCommitTravel,
  getSwipeGestureIntent,
  getSwipeOpenWidth,
  getSwipeReleaseDecision,
  type SwipeRelease,
} from './swipeMotion';

// Three actions take 2 * 12 at the edges, 3 * 56 for themselves and 2 * 10 between them: 212.
test.each([
  [-1, 0],
  [0, 0],
  [1, 80],
  [3, 212],
])('%i actions need a width of %i', (count, width) => {
  expect(getSwipeOpenWidth(count, { edgeGap: 12, optionGap: 10, optionSize: 56 })).toBe(width);
});

// Both limits are strict. A movement of exactly 4 is pending, and so is 5 by 2, because 2.5 * 2 is
// not less than 5.
test.each([
  [4, 0, 'pending'],
  [4.1, 0, 'activate'],
  [5, 2, 'pending'],
  [5, 1.9, 'activate'],
  [0, 4, 'pending'],
  [0, 4.1, 'fail'],
  [2, 5, 'pending'],
  [1.9, 5, 'fail'],
  [10, 10, 'pending'],
  [-6, 1, 'activate'],
  [3, -20, 'fail'],
])('a movement by %d, %d: %s', (x, y, intent) => expect(getSwipeGestureIntent(x, y)).toBe(intent));

// In a window of 392 the threshold is 80 + 72 = 152, since 0.9 * 392 is larger. In one of 300 the
// window decides: 0.9 * 300 = 270 is less than 212 + 72 = 284.
test.each([
  [80, 392, 152, 204],
  [212, 392, 284, 336],
  [212, 300, 270, 336],
  [80, 150, 135, 204],
])('open width %i in a window of %i: acts from %i, travels to %i', (open, viewport, threshold, travel) => {
  expect(getSwipeCommitThreshold(open, viewport)).toBe(threshold);
  expect(getSwipeCommitTravel(open, threshold)).toBe(travel);
});

// Here 300 + 44 is more than 80 + 124, so the threshold decides the travel.
test('a threshold far beyond the open width lengthens the travel', () => {
  expect(getSwipeCommitTravel(80, 300)).toBe(344);
});

// In the last row the progress is full, so the primary action measures 56 + (188 - 56) + 72 = 260.
// Without `full` only the overswipe widens it: 56 + 20 = 76.
test.each([
  [{ reveal: 80, open: 80 }, [0, 0, 56, 1, 0]],
  [{ reveal: 100, open: 80 }, [20, 20 / 72, 76, 52 / 72, 20]],
  [{ reveal: 284, open: 212, full: 188 }, [72, 1, 260, 0, 72]],
])('the actions at %o', ({ reveal, open, full }: { reveal: number; open: number; full?: number }, values) => {
  const { overswipe, overswipeProgress, primaryWidth, secondaryOpacity, secondaryTranslation } =
    getSwipeActionGeometry(reveal, open, 56, full);
  const actual = [overswipe, overswipeProgress, primaryWidth, secondaryOpacity, secondaryTranslation];
  // The fractions are computed in different ways here and in the code, so they may differ in the
  // last digits.
  expect(actual).toEqual(values.map((value) => expect.closeTo(value, 10)));
});

// At 196 the finger is 44 beyond the threshold, which gives 152 + 44 * (1 - 1/e), about 179.81.
// The row approaches 196 but stays below it.
test.each([
  [100, 100],
  [152, 152],
  [153, 152.99],
  [160, 159.31],
  [196, 179.81],
  [240, 190.05],
  [300, 194.48],
])('a finger at %d holds the row at %d', (finger, row) => {
  expect(applyPostArmResistance(finger, 152)).toBeCloseTo(row, 2);
});

const left = {
  canCommit: true,
  commitThreshold: 152,
  initialReveal: 0,
  openWidth: 80,
  side: 'left',
} as const;
const right = { ...left, commitThreshold: 284, openWidth: 212, side: 'right' } as const;

test.each<[string, Omit<SwipeRelease, 'reveal' | 'velocityX'>, number, number, string]>([
  ['left from rest', left, 152, 0, 'commit'],
  ['left from rest', left, 152, -100, 'close'],
  ['left from rest', left, 152, -99.9, 'commit'],
  ['left from rest', left, 151, 100, 'open'],
  ['left from rest', left, 151, 0, 'open'],
  ['left from rest', left, 0, 0, 'close'],
  ['left from rest', left, 0.5, 0, 'open'],
  ['left and back', { ...left, furthestReveal: 60 }, 20, 0, 'close'],
  ['left and back', { ...left, furthestReveal: 60 }, 20.5, 0, 'open'],
  ['left from open', { ...left, initialReveal: 80 }, 80, 0, 'close'],
  ['left from open', { ...left, initialReveal: 80 }, 80.5, 0, 'open'],
  ['left from rest', left, 200, 100, 'commit'],
  ['left without an action', { ...left, canCommit: false }, 190, 0, 'open'],
  ['right from rest', right, 150, -150, 'open'],
  ['right from rest', right, 150, 150, 'close'],
  ['right from open', { ...right, initialReveal: 212 }, 300, 99, 'commit'],
  ['right from open', { ...right, initialReveal: 212 }, 300, 100, 'close'],
])('%s, released at %d with speed %d', (_case, side, reveal, velocityX, decision) => {
  expect(getSwipeReleaseDecision({ ...side, reveal, velocityX })).toBe(decision);
});
