import { expect, test } from 'vitest';
import { describeLockout, getSecondsLeft } from '../lockout';
import { enterIntoBox } from './codeBoxes';

test.each([
  ['......', 0, '123456', '123456', null],
  ['......', 0, '123 45', '12345.', 5],
  ['......', 0, 'ab', '......', undefined],
  ['12....', 2, '3', '123...', 3],
  ['12345.', 5, '6', '123456', null],
  ['123456', 3, '', '123.56', undefined],
  ['.....6', 0, '12', '12...6', 2],
])('boxes %s, into box %i "%s": %s, then box %s', (before, index, text, after, next) => {
  const toBoxes = (picture: string) => [...picture].map((digit) => digit.replace('.', ''));
  expect(enterIntoBox(toBoxes(before), index, text)).toEqual({ boxes: toBoxes(after), next });
});

const BLOCKED = 'Too many incorrect second-factor attempts.';
test.each([
  [0, 119_000, `${BLOCKED} Try again in 2 minutes.`],
  [0, 60_001, `${BLOCKED} Try again in 2 minutes.`],
  [0, 60_000, `${BLOCKED} Try again in 60 seconds.`],
  [0, 1, `${BLOCKED} Try again in 1 seconds.`],
  [-60_000, -5_000, `${BLOCKED} You can try again now.`],
  // The device's clock was an hour ahead when the lockout began.
  [3_600_000, 3_700_000, `${BLOCKED} You can try again now.`],
])('a lockout from %i until %i ms from now', (since, until, text) => {
  expect(describeLockout(getSecondsLeft({ since, until }, 0))).toBe(text);
});
