/*
 * Turns whatever a failed request yields into a kind that code can branch on and a text for the
 * user. parseRecoveryEmailError unpacks the status and body, readKind chooses the kind, and
 * describe chooses the text from both. The status can settle the kind before the text is looked
 * at, and the text before the 503 fallback, so the order of the checks is part of the result.
 * Nothing here keeps state.
 */
import { formatRetryWait } from '@/api/identity/failures';
import { OUTAGE_TEXT } from '@/api/outage';

export const RECOVERY_EMAIL_GENERIC_ERROR = OUTAGE_TEXT;
/** How long codes are refused if the service names no time. */
export const RECOVERY_EMAIL_FREEZE_SECONDS = 600;

/**
 * The keys define the kinds, so a pattern below can't name a kind that has no text here.
 */
const MESSAGES = {
  invalidCode: 'Wrong code. Please try again',
  twoFactorRequired: 'Enter the code from your authenticator app',
  twoFactorInvalid: 'The code did not work, try new one',
  tooManyAttempts: 'Too many attempts. Try again in 10 minutes.',
  codeExpired: 'Verification code expired',
  cooldown: 'Please wait before requesting a new code',
  rateLimited: 'Too many requests. Try again later',
  incorrectPassword: 'Incorrect password',
  ownAddress: "Your account email or its aliases can't be used as a recovery email.",
  disposableEmail: 'Disposable email addresses are not allowed',
  invalidEmail: 'Wrong email format',
  alreadySet: 'Recovery email is already set',
  notVerified: 'There is no verified recovery email',
  noPendingVerification: 'No pending verification. Request a new code',
  sendFailed: 'Failed to send verification email, try again later',
  invalidRequest: 'Wrong or expired code. Request a new one',
  network: RECOVERY_EMAIL_GENERIC_ERROR,
  unknown: RECOVERY_EMAIL_GENERIC_ERROR,
} as const;

export type RecoveryEmailErrorKind = keyof typeof MESSAGES;

/** Why a request about a recovery address or its code failed. */
export interface RecoveryEmailError {
  kind: RecoveryEmailErrorKind;
  /** The text for the user. */
  message: string;
  /** How long the service asks to wait. */
  retryAfterSeconds?: number;
}

/** The service's error texts. The first that matches decides. */
const SENTENCES: readonly [pattern: RegExp, kind: RecoveryEmailErrorKind][] = [
  [/invalid verification code/i, 'invalidCode'],
  [/2fa token is required/i, 'twoFactorRequired'],
  [/invalid 2fa token/i, 'twoFactorInvalid'],
  [/too many attempts/i, 'tooManyAttempts'],
  [/verification code expired/i, 'codeExpired'],
  [/cooldown active/i, 'cooldown'],
  [/rate limit exceeded/i, 'rateLimited'],
  [/incorrect password/i, 'incorrectPassword'],
  [/cannot use your own/i, 'ownAddress'],
  [/can['’]t be used as a recovery email/i, 'ownAddress'],
  [/disposable email/i, 'disposableEmail'],
  [/invalid email/i, 'invalidEmail'],
  [/recovery email is already set/i, 'alreadySet'],
  [/no verified recovery email/i, 'notVerified'],
  [/no pending verification/i, 'noPendingVerification'],
  [/failed to send verification email/i, 'sendFailed'],
  [/^invalid request$/i, 'invalidRequest'],
];

/**
 * Gives an empty object for null and primitives, so destructuring yields undefined instead of
 * throwing.
 */
const asRecord = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {};

/**
 * Takes a number or a numeric string. Zero, negative, infinite and unreadable values give
 * undefined, which lets callers apply their own default wait.
 */
function parseRetryAfter(value: unknown): number | undefined {
  const seconds = typeof value === 'string' ? Number(value) : value;
  // Rounds up so that the user isn't told to return too early: "12.2" becomes 13.
  return typeof seconds === 'number' && Number.isFinite(seconds) && seconds > 0
    ? Math.ceil(seconds)
    : undefined;
}

/**
 * Details can have any shape; entries that aren't strings are skipped.
 */
const isEmailValidationFailure = (details: unknown): boolean =>
  Array.isArray(details) && details.some((detail) => typeof detail === 'string' && /email/i.test(detail));

function readKind(status: unknown, sentence: string, details: unknown): RecoveryEmailErrorKind {
  if (status === 'FETCH_ERROR' || status === 'TIMEOUT_ERROR') return 'network';
  // Comes before the texts: a 429 that says "Too many attempts" is rateLimited, so
  // resendCooldown.ts records a block and not a freeze.
  if (status === 429) return 'rateLimited';
  // The patterns have no g flag, so test() carries no position over from one call to the next.
  const known = SENTENCES.find(([pattern]) => pattern.test(sentence));
  if (known) return known[1];
  // This text doesn't say which field failed, so the details decide: "Email is odd" gives
  // invalidEmail, "password" gives unknown.
  if (/input validation failed/i.test(sentence)) {
    return isEmailValidationFailure(details) ? 'invalidEmail' : 'unknown';
  }
  // Reached only with an unrecognised text, so a 503 that says "Incorrect password" keeps that
  // kind.
  return status === 503 ? 'sendFailed' : 'unknown';
}

/** Accepts any error of a request. */
export function parseRecoveryEmailError(failure: unknown): RecoveryEmailError {
  const { status, data } = asRecord(failure);
  const { error, retry_after, details } = asRecord(data);
  // Trimmed because the pattern for "invalid request" is anchored at both ends. A longer text such
  // as "Invalid request body" must not match it.
  const sentence = typeof error === 'string' ? error.trim() : '';
  const retryAfterSeconds = parseRetryAfter(retry_after);
  const kind = readKind(status, sentence, details);
  return {
    kind,
    message: describe(kind, sentence, retryAfterSeconds),
    ...(retryAfterSeconds !== undefined && { retryAfterSeconds }),
  };
}

function describe(kind: RecoveryEmailErrorKind, sentence: string, retryAfterSeconds?: number): string {
  // False for other kinds. If formatRetryWait gives nothing to show, the fixed text for
  // rateLimited is used.
  const wait = kind === 'rateLimited' && formatRetryWait(retryAfterSeconds);
  if (wait) return `Too many requests. Try again in ${wait}`;
  // An unrecognised text of the service is shown as it stands. The bare validation text is held
  // back in favour of the generic one.
  const isOwnSentence = kind === 'unknown' && sentence !== '' && !/input validation failed/i.test(sentence);
  return isOwnSentence ? sentence : MESSAGES[kind];
}
