/*
 * Tests the pure functions behind the encryption sheets: the changes between encryption states,
 * the limits of password settings and the expiration dates. Times are passed in as arguments, so
 * the results don't depend on when the tests run.
 */
import { describe, expect, test } from 'vitest';
import type { EncryptionState } from '@/mail/outbox/types';
import {
  applyPasswordSettings,
  chooseStandard,
  enableSecureMode,
  raiseExpiration,
  STANDARD_ENCRYPTION,
} from './encryptionState';
import { formatExpiration, getDefaultExpiration, judgePasswordSettings } from './passwordSettings';

const NOW = Date.parse('2026-03-05T09:00:00Z');
const MINUTE = 60_000;
/**
 * The ISO date that lies this many minutes after `NOW`; `at(15)` is 09:15 UTC.
 */
const at = (minutes: number) => new Date(NOW + minutes * MINUTE).toISOString();

describe('choosing one encryption removes the settings of the others', () => {
  const settings = { password: 'Sunflower 7', hint: 'A flower', expiration: at(60) };
  // Starts from secure mode, so a leftover account password would make the comparisons below fail.
  const secure = enableSecureMode(STANDARD_ENCRYPTION, 'account password');

  test('a typed password ends secure mode, and the account password leaves the letter', () => {
    expect(applyPasswordSettings(secure, { ...settings, password: ' Sunflower 7 ' })).toEqual({
      ...STANDARD_ENCRYPTION,
      encryptionType: 'Encrypt by password',
      passwordSettings: settings,
    });
  });

  test.each<[string, EncryptionState]>([
    ['secure mode', secure],
    ['a password', applyPasswordSettings(STANDARD_ENCRYPTION, settings)],
  ])('standard mail keeps nothing of %s', (_, state) => {
    expect(chooseStandard(state)).toEqual(STANDARD_ENCRYPTION);
  });
});

// Exactly 15 minutes is kept, 14 is raised. Text that is no date parses to NaN, which fails the
// `>=` comparison and is raised as well.
test('a missing date, or one that is too near, becomes a quarter of an hour from now', () => {
  expect(raiseExpiration(at(15), NOW)).toBe(at(15));
  expect(raiseExpiration(at(14), NOW)).toBe(at(15));
  expect(raiseExpiration('soon', NOW)).toBe(at(15));
});

// The cases sit on the limits: 101 letters fail, while 100 letters between two spaces pass because
// the length is taken after trimming. One millisecond less than 15 minutes fails, exactly 15
// passes.
test.each([
  [' ', at(60), { password: 'Password cannot be empty' }],
  ['a'.repeat(101), at(60), { password: 'Use up to 100 symbols' }],
  ['a', '', { expiration: 'Please select a valid expiration date' }],
  [
    'a',
    new Date(NOW + 15 * MINUTE - 1).toISOString(),
    { expiration: 'Expiration must be at least 15 minutes from now' },
  ],
  [` ${'a'.repeat(100)} `, at(15), null],
])('a password "%s" until %s: %j', (password, expiration, errors) => {
  expect(judgePasswordSettings({ password, expiration }, NOW)).toEqual(errors);
});

// Months count from 0, so this is 5 February. Day 5 + 28 = 33 runs over the 28 days of that month
// into 5 March. Both functions use local time, so the time zone doesn't matter.
test('password mail expires after 28 days at ten in the morning unless the user sets a date', () => {
  const now = new Date(2026, 1, 5, 23, 30);
  expect(formatExpiration(getDefaultExpiration(now))).toBe('5 March 2026 at 10:00');
  expect(formatExpiration('soon')).toBe('Invalid date');
});
