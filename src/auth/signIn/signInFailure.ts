import {
  describeGateFailure,
  describeIdentityError,
  describeSensitiveFailure,
  SensitiveActionError,
} from '@/api/identity/failures';
import { parseIdentityRejection } from '@/api/identity/rejection';
import { isConnectionError, isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import {
  getSecondFactorLockoutSec,
  getSignInMethods,
  parseSignInChallenge,
  readRetryAfterSeconds,
  type SignInMethod,
} from '../secondFactor';

/** The steps that send a sign-in, each with a field that can show why it was refused. */
export type SubmittingStep = 'password' | 'code' | 'backup-code' | 'phrase';

/** What the wizard shows after a failed sign-in. */
export type SignInFailure =
  | { kind: 'second-factor'; methods: SignInMethod[] }
  | { kind: 'lockout'; since: number; until: number }
  /** `field`: the step whose field shows the text. Without it the text is shown in a toast. */
  | { kind: 'message'; text: string; field?: SubmittingStep };

export type SignInError = Partial<ApiError>;

const CONNECTION_TEXT = 'No connection to the server. Check your internet and try again.';
const INVALID_PHRASE_TEXT = 'The Seed phrase is invalid';
const WRONG_PASSWORD_ANSWERS = ['Incorrect username or password', 'Incorrect email or password'];

function describeOutage(error: SignInError): string | null {
  if (isConnectionError(error)) return CONNECTION_TEXT;
  return isOutage(error) ? OUTAGE_TEXT : null;
}

export function getWorkspaceSignInError(error: SignInError): string | null {
  const text = error.data?.error ?? '';
  // Refusals by the identity check also have status 403, and their word "blocked" also contains "locked".
  if (describeGateFailure(error) !== null) return null;
  if (error.status === 403 && /locked/i.test(text)) return 'Contact your Admin to get a temporary password';
  return error.status === 409 && text !== '' ? text : null;
}

export function describeSignInLimit(error: SignInError): string | null {
  // The identity check has refused this device. That says nothing about the password or the phrase.
  if (parseIdentityRejection(error)?.kind === 'Forbidden') {
    return describeSensitiveFailure(new SensitiveActionError('denied'));
  }
  const identityText = describeIdentityError(error);
  if (identityText !== null || error.status !== 429) return identityText;
  return describeSensitiveFailure(new SensitiveActionError('throttled', readRetryAfterSeconds(error)));
}

/** `step`: the step from which the sign-in was sent. */
export function readPasswordFailure(
  step: Exclude<SubmittingStep, 'phrase'>,
  error: SignInError,
  now: number,
): SignInFailure {
  const answer = error.data?.error;
  if (answer === '2fa token is required') {
    return { kind: 'second-factor', methods: getSignInMethods(parseSignInChallenge(error)) };
  }
  const lockoutSec = getSecondFactorLockoutSec(step, error);
  if (lockoutSec !== null) return { kind: 'lockout', since: now, until: now + lockoutSec * 1000 };

  const refusal = getWorkspaceSignInError(error);
  if (refusal !== null) return { kind: 'message', text: refusal, field: 'password' };
  const outage = describeOutage(error);
  if (outage !== null) {
    return { kind: 'message', text: outage, ...(step === 'password' && { field: step }) };
  }
  const limit = describeSignInLimit(error);
  if (limit !== null) return { kind: 'message', text: limit, field: 'password' };

  if (answer === 'Invalid 2fa token') {
    return step === 'backup-code'
      ? { kind: 'message', text: 'The backup code did not work. Try another one.', field: step }
      : { kind: 'message', text: 'Invalid 2FA code', field: step };
  }
  const isPassword = answer !== undefined && WRONG_PASSWORD_ANSWERS.includes(answer);
  const text = isPassword ? 'Incorrect password' : 'Incorrect password or username';
  return { kind: 'message', text, field: 'password' };
}

export function readPhraseFailure(error: SignInError): SignInFailure {
  const text =
    getWorkspaceSignInError(error) ??
    describeOutage(error) ??
    describeSignInLimit(error) ??
    INVALID_PHRASE_TEXT;
  return { kind: 'message', text, field: 'phrase' };
}
