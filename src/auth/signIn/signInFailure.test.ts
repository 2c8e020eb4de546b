/*
 * Checks how a refused sign-in becomes what the wizard shows: a text on a field or in a toast, a
 * lockout with its end, or a request for a second factor. Errors built by hand go straight into
 * the two readers, so no request is sent. The password reader tries its cases in a fixed order,
 * and some rows fit several cases to pin that order.
 */
import { expect, test } from 'vitest';
import { IDENTITY_FAILURE_CODE } from '@/api/identity/failures';
import type { ApiErrorData } from '@/api/types';
import { readPasswordFailure, readPhraseFailure, type SignInError } from './signInFailure';

/**
 * Passed in as the current time, so a lockout of 90 seconds must end at exactly 1,090,000.
 */
const NOW = 1_000_000;
const CONNECTION = 'No connection to the server. Check your internet and try again.';
const OUTAGE = 'Error occurred. Please try again later.';
const THROTTLED = 'Too many attempts. Please try again in a few minutes.';

const refusal = (status: SignInError['status'], error?: string, more?: ApiErrorData): SignInError => ({
  status,
  data: { error, ...more },
});
const message = (text: string, field?: string) => ({ kind: 'message', text, ...(field && { field }) });
const BLOCKED = 'This request was blocked. Please contact support.';
/**
 * Status 403 with "blocked" also matches the pattern for a locked account, so its row fails if the
 * gate check no longer comes first.
 */
const gateDenied = refusal(403, BLOCKED, { code: IDENTITY_FAILURE_CODE });

// A wrong password can be reported at the code step too, because the password is sent again with
// each factor. The row with status 500 carries a wrong-password text, yet must read as an outage.
test.each([
  ['password', refusal(401, 'Incorrect username or password'), message('Incorrect password', 'password')],
  ['code', refusal(401, 'Incorrect email or password'), message('Incorrect password', 'password')],
  ['password', refusal(400, 'Odd'), message('Incorrect password or username', 'password')],
  ['code', refusal(401, 'Invalid 2fa token'), message('Invalid 2FA code', 'code')],
  [
    'backup-code',
    refusal(401, 'Invalid 2fa token'),
    message('The backup code did not work. Try another one.', 'backup-code'),
  ],

  [
    'code',
    refusal(429, 'Too many requests', { retry_after: 90 }),
    { kind: 'lockout', since: NOW, until: NOW + 90_000 },
  ],
  ['code', refusal(429, 'Too many requests'), message(THROTTLED, 'password')],
  [
    'password',
    refusal(429, 'Too many requests', { retry_after: 90 }),
    message('Too many attempts. Please try again in about 2 minutes.', 'password'),
  ],

  [
    'password',
    refusal(403, 'Sign-in is Locked'),
    message('Contact your Admin to get a temporary password', 'password'),
  ],
  ['password', gateDenied, message(BLOCKED, 'password')],
  ['password', refusal(403, 'Forbidden', { code: 'Forbidden' }), message(BLOCKED, 'password')],
  ['password', refusal(409, 'Seats are full'), message('Seats are full', 'password')],

  ['password', refusal('FETCH_ERROR'), message(CONNECTION, 'password')],
  ['code', refusal('TIMEOUT_ERROR'), message(CONNECTION)],
  ['password', refusal(500, 'Incorrect username or password'), message(OUTAGE, 'password')],
  ['backup-code', refusal(503), message(OUTAGE)],
  ['password', {}, message(OUTAGE, 'password')],
] as const)('at the step %s %j reads %j', (step, error, failure) => {
  expect(readPasswordFailure(step, error, NOW)).toEqual(failure);
});

test('a second factor is asked for with the ways that the service lists', () => {
  // The list names `webauthn`, which must be dropped, and lacks `phrase`, which must be offered
  // anyway.
  const challenge = {
    type: 'webauthn',
    challenge_id: 'c',
    params: { options: {}, factors: ['webauthn', 'backup_code'] },
  };
  const asked = refusal(401, '2fa token is required', { challenge });
  expect(readPasswordFailure('password', asked, NOW)).toEqual({
    kind: 'second-factor',
    methods: ['backup_code', 'phrase'],
  });
});

// "User not found" fits no special case and gets the fallback text.
test.each([
  [refusal(401, 'User not found'), 'The Seed phrase is invalid'],
  [refusal(403, 'Sign-in is locked'), 'Contact your Admin to get a temporary password'],
  [refusal('FETCH_ERROR'), CONNECTION],
  [refusal(502), OUTAGE],
  [refusal(429), THROTTLED],
  [refusal(403, 'Forbidden', { code: 'Forbidden' }), BLOCKED],
])('a phrase refused with %j reads "%s"', (error, text) => {
  // Unlike at the code steps, even a lost connection is shown on the field.
  expect(readPhraseFailure(error)).toEqual(message(text, 'phrase'));
});
