/*
 * Feeds failures of many shapes to parseRecoveryEmailError and compares the whole result, so a
 * surplus or missing wait fails as well as a wrong kind or text. The first table covers the choice
 * of kind and message, the second the reading of retry_after and its wording.
 */
import { expect, test } from 'vitest';
import { parseRecoveryEmailError } from './recoveryEmailErrors';

/**
 * Written out instead of imported, so a change to the shared outage text shows up here.
 */
const GENERIC = 'Error occurred. Please try again later.';

// Rows differ in one detail on purpose: "Out of order" is sendFailed with status 503, but with 500
// it is unknown and the service's own text reaches the user.
test.each([
  ['nothing at all', 'unknown', GENERIC],
  [{ status: 'TIMEOUT_ERROR', data: { error: 'Incorrect password' } }, 'network', GENERIC],
  [
    { status: 429, data: { error: 'Too many attempts' } },
    'rateLimited',
    'Too many requests. Try again later',
  ],
  [
    { status: 400, data: { error: 'INVALID verification code, 4 attempts left' } },
    'invalidCode',
    'Wrong code. Please try again',
  ],
  [
    { status: 400, data: { error: ' invalid request ' } },
    'invalidRequest',
    'Wrong or expired code. Request a new one',
  ],
  [{ status: 400, data: { error: 'Invalid request body' } }, 'unknown', 'Invalid request body'],
  [
    { status: 400, data: { error: 'It can’t be used as a recovery email' } },
    'ownAddress',
    "Your account email or its aliases can't be used as a recovery email.",
  ],
  [
    { status: 400, data: { error: 'Input validation failed', details: ['Email is odd'] } },
    'invalidEmail',
    'Wrong email format',
  ],
  [{ status: 400, data: { error: 'Input validation failed', details: ['password'] } }, 'unknown', GENERIC],
  [
    { status: 503, data: { error: 'Out of order' } },
    'sendFailed',
    'Failed to send verification email, try again later',
  ],
  [{ status: 500, data: { error: 'Out of order' } }, 'unknown', 'Out of order'],
  [{ status: 500 }, 'unknown', GENERIC],
])('%j reads as %s', (failure, kind, message) => {
  expect(parseRecoveryEmailError(failure)).toEqual({ kind, message });
});

// 30,000 seconds is kept as a number although the message names no time.
test.each([
  [45, 45, 'Too many requests. Try again in about a minute'],
  [90, 90, 'Too many requests. Try again in about 2 minutes'],
  ['12.2', 13, 'Too many requests. Try again in about a minute'],
  [30_000, 30_000, 'Too many requests. Try again later'],
  [0, undefined, 'Too many requests. Try again later'],
  ['', undefined, 'Too many requests. Try again later'],
  ['soon', undefined, 'Too many requests. Try again later'],
])('a wait of %j is %s s', (retry_after, retryAfterSeconds, message) => {
  const error = parseRecoveryEmailError({ status: 429, data: { retry_after } });
  // Spreading undefined adds no key, so rows without a usable wait expect just kind and message.
  expect(error).toEqual({
    kind: 'rateLimited',
    message,
    ...(retryAfterSeconds && { retryAfterSeconds }),
  });
});
