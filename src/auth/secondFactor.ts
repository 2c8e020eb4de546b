import type { ApiError } from '@/api/types';

const FACTORS = ['totp', 'webauthn', 'backup_code'] as const;

type SecondFactor = (typeof FACTORS)[number];

export type SignInMethod = 'code' | 'backup_code' | 'phrase';

export interface SignInChallenge {
  challengeId: string;
  /** In the order in which the service lists them. */
  factors: SecondFactor[];
}

type Failure = Pick<ApiError, 'data'> | null | undefined;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
const asRecord = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});

/** Reads the second factors from the service's answer; null if it doesn't ask for one. */
export function parseSignInChallenge(error: Failure): SignInChallenge | null {
  const { type, challenge_id: challengeId, params } = asRecord(error?.data?.challenge);
  const { options, factors } = asRecord(params);
  if (type !== 'webauthn' || typeof challengeId !== 'string' || challengeId === '') return null;
  if (!isRecord(options) || !Array.isArray(factors)) return null;
  return { challengeId, factors: factors.filter((factor) => FACTORS.includes(factor)) };
}

/** In display order. Security keys don't work in this application, and the seed phrase is always offered. */
export function getSignInMethods(challenge: SignInChallenge | null): SignInMethod[] {
  const methods: SignInMethod[] = [];
  if (!challenge || challenge.factors.includes('totp')) methods.push('code');
  if (challenge?.factors.includes('backup_code')) methods.push('backup_code');
  return [...methods, 'phrase'];
}

export function readRetryAfterSeconds(error: Failure): number | null {
  const delay: unknown = asRecord(error?.data).retry_after;
  const seconds = typeof delay === 'string' ? Number(delay) : delay;
  return typeof seconds === 'number' && Number.isFinite(seconds) && seconds >= 0 ? seconds : null;
}

/** How long the service refuses second factors after too many wrong ones; null for any other failure. */
export function getSecondFactorLockoutSec(
  step: string,
  error: Partial<ApiError> | null | undefined,
): number | null {
  const isSecondFactorStep = step === 'code' || step === 'backup-code';
  if (!isSecondFactorStep || error?.status !== 429 || error.data?.error !== 'Too many requests') return null;
  return readRetryAfterSeconds(error);
}

export function backupCodeSignInMessage(codesLeft: number | null | undefined): string {
  const count = typeof codesLeft === 'number' ? ` ${codesLeft} codes left.` : '';
  return `Backup code used.${count} Replace the lost security key in Settings on the web.`;
}
