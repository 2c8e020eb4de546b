import { OUTAGE_TEXT } from '../outage';
import type { ApiError } from '../types';
import { parseIdentityRejection } from './rejection';

export type SensitiveFailureReason =
  /** The identity service gave this device no ticket. */
  | 'unattested'
  | 'denied'
  | 'throttled'
  /** The user left a challenge unsolved, or there were too many. */
  | 'unsolved'
  | 'unavailable'
  /** The service repeatedly asked for a new ticket. */
  | 'exhausted';

/** Thrown to flows that run the identity gate themselves. */
export class SensitiveActionError extends Error {
  override name = 'SensitiveActionError';

  constructor(
    readonly reason: SensitiveFailureReason,
    readonly retryAfterSec: number | null = null,
    /** The identity service could not be reached. */
    readonly isUnreachable = false,
    /** An attempt may have succeeded although its answer was lost. */
    readonly isPerhapsDone = false,
  ) {
    super(`sensitive action failed: ${reason}`);
  }
}

export const IDENTITY_FAILURE_CODE = 'IdentityFailed';

const GATE_STATUSES: Partial<Record<SensitiveFailureReason, number>> = {
  throttled: 429,
  denied: 403,
  unavailable: 503,
};

/** Converts the failure into the form that the request pipeline returns. */
export function toIdentityGateError(failure: SensitiveActionError): ApiError {
  return {
    status: GATE_STATUSES[failure.reason] ?? 412,
    data: {
      code: IDENTITY_FAILURE_CODE,
      reason: failure.reason,
      retry_after: failure.retryAfterSec,
      error: describeSensitiveFailure(failure) ?? undefined,
      ...(failure.isPerhapsDone && { isPerhapsDone: true }),
    },
  };
}

const LONGEST_NAMED_WAIT_SEC = 21_600;

/** "about 2 minutes". Null if the wait is unknown or too long to name. */
export function formatRetryWait(seconds: number | null | undefined): string | null {
  if (typeof seconds !== 'number' || !(seconds > 0 && seconds <= LONGEST_NAMED_WAIT_SEC)) return null;
  const minutes = Math.ceil(seconds / 60);
  return minutes === 1 ? 'about a minute' : `about ${minutes} minutes`;
}

function describeThrottle(retryAfterSec: number | null): string {
  return `Too many attempts. Please try again in ${formatRetryWait(retryAfterSec) ?? 'a few minutes'}.`;
}

/** The text for a sensitive action that failed; null for any other error. */
export function describeSensitiveFailure(error: unknown, context?: 'send'): string | null {
  if (!(error instanceof SensitiveActionError)) return null;
  switch (error.reason) {
    case 'unattested':
      return 'We could not verify this device. Check your connection and try again.';
    case 'denied':
      return 'This request was blocked. Please contact support.';
    case 'throttled':
      return describeThrottle(error.retryAfterSec);
    case 'unsolved':
      return 'Verification was not completed. Please try again.';
    case 'unavailable':
      return context === 'send' ? 'Failed to send. Your draft was kept.' : OUTAGE_TEXT;
    case 'exhausted':
      return 'Verification failed. Please try again.';
  }
}

/** The text for an identity check that failed inside the request pipeline; null for any other error. */
export function describeGateFailure(error: unknown): string | null {
  const data = (error as ApiError | null | undefined)?.data;
  return data?.code === IDENTITY_FAILURE_CODE && typeof data.error === 'string' ? data.error : null;
}

/** The text for any failure of the identity check; null if the screen should show its own. */
export function describeIdentityError(error: unknown): string | null {
  const gateFailure = describeGateFailure(error);
  if (gateFailure) return gateFailure;
  const rejection = parseIdentityRejection(error);
  if (rejection?.kind === 'TooManyRequests') return describeThrottle(rejection.retryAfterSec);
  return rejection?.kind === 'ServiceUnavailable' ? OUTAGE_TEXT : null;
}
