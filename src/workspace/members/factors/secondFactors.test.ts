/*
 * Pins down the texts of the second factor helpers: the description of a key, the question before
 * a deletion and the message after a refusal. The tables cover the cases at which the wording
 * switches, such as the last key or a factor that is already gone.
 */
import { describe, expect, test } from 'vitest';
import {
  MEMBER_SECOND_FACTOR_COPY as COPY,
  describeSecondFactorDeletion,
  describeSecurityKey,
  getSecondFactorDeleteError,
} from './secondFactors';

// An unknown transport such as 'cable' appears as it is, and an unreadable creation date drops the
// "Added" part. The part about the last use is present even for an empty key.
test.each([
  [{ transports: ['usb', 'nfc'], createdAt: '2025-03-03' }, 'USB · NFC · Added March 3, 2025 · Not used yet'],
  [
    { transports: ['cable'], createdAt: 'long ago', lastUsedAt: '2026-12-01' },
    'cable · Last used December 1, 2026',
  ],
  [{}, 'Not used yet'],
])('the security key %j is described as "%s"', (key, text) => {
  expect(describeSecurityKey(key)).toBe(text);
});

// The key count includes the key to be deleted, so 1 means that it is the last one.
describe('the question before deleting a factor', () => {
  const key = { kind: 'key', keyId: 'k' } as const;
  const totp = { kind: 'totp' } as const;
  test.each([
    [key, 2, false, COPY.deleteKeyDescription],
    [key, 1, true, COPY.deleteLastKeyDescription],
    [key, 1, false, COPY.deleteLastFactorKeyDescription],
    [totp, 1, true, COPY.deleteTotpDescription],
    [totp, 0, true, COPY.deleteLastTotpDescription],
  ])('for %j, with %i keys (authenticator: %s)', (target, keyCount, hasTotp, text) => {
    expect(describeSecondFactorDeletion({ target, keyCount, hasTotp })).toBe(text);
  });
});

// Two refusals with status 404 differ only in their text: a missing factor counts as success, a
// missing member stays an error.
test.each([
  [{ status: 404, data: { error: 'TOTP is not set up' } }, 'success', COPY.alreadyRemoved],
  [{ status: 404, data: { error: 'Member not found' } }, 'error', 'Member not found'],
  [{ status: 409, data: { code: 'RetryLater', message: 'Busy' } }, 'error', COPY.retryLater],
  [{ status: 'FETCH_ERROR' }, 'error', COPY.failed],
])('the message after the refusal %j', (failure, tone, message) => {
  expect(getSecondFactorDeleteError(failure)).toEqual({ tone, message });
});
