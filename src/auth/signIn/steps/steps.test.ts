import { expect, test } from 'vitest';
import { enterIntoBox } from './codeBoxes';
import { describeLockout, getSecondsLeft } from './lockoutText';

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
  [119_000, `${BLOCKED} Try again in 2 minutes.`],
  [60_001, `${BLOCKED} Try again in 2 minutes.`],
  [60_000, `${BLOCKED} Try again in 60 seconds.`],
  [1, `${BLOCKED} Try again in 1 seconds.`],
  [-5_000, `${BLOCKED} You can try again now.`],
])('a lockout with %i ms left', (left, text) => {
  expect(describeLockout(getSecondsLeft(left, 0))).toBe(text);
});
