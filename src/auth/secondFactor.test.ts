import { describe, expect, test } from 'vitest';
import type { ApiErrorData } from '@/api/types';
import {
  backupCodeSignInMessage,
  getSecondFactorLockoutSec,
  getSignInMethods,
  parseSignInChallenge,
  readRetryAfterSeconds,
} from './secondFactor';

const challenge = (factors: unknown, more = {}) => ({
  data: { challenge: { type: 'webauthn', challenge_id: 'c1', params: { options: {}, factors }, ...more } },
});

test.each([
  [
    ['backup_code', 'totp', 'sms'],
    ['backup_code', 'totp'],
    ['code', 'backup_code', 'phrase'],
  ],
  [
    ['webauthn', 'totp'],
    ['webauthn', 'totp'],
    ['code', 'phrase'],
  ],
  [['webauthn'], ['webauthn'], ['phrase']],
])('the listed factors %j', (listed, factors, methods) => {
  const read = parseSignInChallenge(challenge(listed));
  expect(read).toEqual({ challengeId: 'c1', factors });
  expect(getSignInMethods(read)).toEqual(methods);
});

test.each([
  undefined,
  { data: { error: '2fa token is required' } },
  challenge(['totp'], { type: 'captcha' }),
  challenge(['totp'], { challenge_id: '' }),
  challenge('totp'),
  challenge(['totp'], { params: { factors: ['totp'] } }),
])('%j is no challenge: code and phrase remain', (error) => {
  expect(parseSignInChallenge(error)).toBeNull();
  expect(getSignInMethods(null)).toEqual(['code', 'phrase']);
});

test.each([
  [30, 30],
  ['30', 30],
  ['', 0],
  [-5, null],
  ['soon', null],
  [Number.POSITIVE_INFINITY, null],
  [undefined, null],
])('retry_after %j means %s seconds', (delay, seconds) => {
  expect(readRetryAfterSeconds({ data: { retry_after: delay } as ApiErrorData })).toBe(seconds);
});

describe('a lockout', () => {
  test.each([
    ['code', 429, 'Too many requests', 30],
    ['backup-code', 429, 'Too many requests', 30],
    ['password', 429, 'Too many requests', null],
    ['code', 429, 'Rate limit exceeded', null],
    ['code', 401, 'Too many requests', null],
  ])('on the step "%s" with %i "%s" lasts %s', (step, status, error, seconds) => {
    expect(getSecondFactorLockoutSec(step, { status, data: { error, retry_after: 30 } })).toBe(seconds);
  });
});

test.each([
  [1, 'Backup code used. 1 codes left. Replace the lost security key in Settings on the web.'],
  [undefined, 'Backup code used. Replace the lost security key in Settings on the web.'],
])('with %s codes left: %s', (left, text) => expect(backupCodeSignInMessage(left)).toBe(text));
