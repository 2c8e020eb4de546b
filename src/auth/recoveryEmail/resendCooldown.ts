import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { RECOVERY_EMAIL_FREEZE_SECONDS, type RecoveryEmailError } from './recoveryEmailErrors';

export const RESEND_COOLDOWN_SECONDS = 60;
export const SEND_WINDOW_SECONDS = 300;
export const SEND_WINDOW_LIMIT = 3;
/** Used when the service asks to wait without saying how long. */
export const FALLBACK_BLOCK_SECONDS = 60;
export const CODE_TTL_SECONDS = 900;

/** A code proves either a new recovery address or the right to reset the account. One can't replace the other. */
export type CodePurpose = 'address' | 'reset';

/**
 * The codes mailed for one account, and the waits that the service asked for. Times are in milliseconds since the
 * epoch.
 */
export interface ResendCooldownState {
  /** The time of the last change. */
  notedAt: number;
  windowStartedAt: number | null;
  windowCount: number;
  lastSentAt: number | null;
  /** The newest code that the service has mailed, also for another device. */
  newestCode: { purpose: CodePurpose; validUntil: number } | null;
  /** The end of the wait that the service asked for. */
  blockedUntil: number | null;
  /** After too many wrong codes the service accepts no code and mails none until then. */
  frozenUntil: number | null;
}

const FRESH: ResendCooldownState = {
  notedAt: 0,
  windowStartedAt: null,
  windowCount: 0,
  lastSentAt: null,
  newestCode: null,
  blockedUntil: null,
  frozenUntil: null,
};

export const createResendCooldownState = (): ResendCooldownState => FRESH;

/**
 * Drops a record from the future: the device's clock was wrong when it was made. The service keeps its own record and
 * names the wait again.
 */
const believe = (state: ResendCooldownState, now: number) => (state.notedAt > now ? FRESH : state);

/** Sign-up, recovery and settings share one record for each account. */
export const getRecoveryCooldownKey = (login: string | null | undefined): string =>
  `account:${normalizeLoginInput(login)}`;

export function recordSend(
  noted: ResendCooldownState,
  now: number,
  purpose: CodePurpose = 'address',
): ResendCooldownState {
  const state = believe(noted, now);
  const { windowStartedAt, windowCount } = state;
  const isOver = windowStartedAt === null || now >= windowStartedAt + SEND_WINDOW_SECONDS * 1000;
  const window = isOver ? { windowStartedAt: now, windowCount: 1 } : { windowCount: windowCount + 1 };
  const newestCode = { purpose, validUntil: now + CODE_TTL_SECONDS * 1000 };
  return { ...state, ...window, notedAt: now, lastSentAt: now, newestCode };
}

/** Keeps the longer of both waits. */
export function recordBlock(
  noted: ResendCooldownState,
  now: number,
  seconds = FALLBACK_BLOCK_SECONDS,
): ResendCooldownState {
  const state = believe(noted, now);
  return { ...state, notedAt: now, blockedUntil: Math.max(state.blockedUntil ?? 0, now + seconds * 1000) };
}

/** Doesn't extend a freeze that is still running. */
export function recordFreeze(noted: ResendCooldownState, now: number, seconds: number): ResendCooldownState {
  const state = believe(noted, now);
  const isFrozen = state.frozenUntil !== null && state.frozenUntil > now;
  return isFrozen ? state : { ...state, notedAt: now, frozenUntil: now + seconds * 1000 };
}

/**
 * Records the wait that a failed request asks for. Most failures ask for none. "Cooldown" also tells that the service
 * has mailed a code within the last minute, which is still valid.
 */
export function recordError(
  state: ResendCooldownState,
  now: number,
  { kind, retryAfterSeconds }: Pick<RecoveryEmailError, 'kind' | 'retryAfterSeconds'>,
  purpose: CodePurpose = 'address',
): ResendCooldownState {
  if (kind === 'cooldown') {
    const validUntil = now + (CODE_TTL_SECONDS - RESEND_COOLDOWN_SECONDS) * 1000;
    return { ...recordBlock(state, now, retryAfterSeconds), newestCode: { purpose, validUntil } };
  }
  if (kind === 'rateLimited') return recordBlock(state, now, retryAfterSeconds);
  if (kind !== 'tooManyAttempts') return state;
  return recordFreeze(state, now, retryAfterSeconds ?? RECOVERY_EMAIL_FREEZE_SECONDS);
}

/** 0 when a code can be mailed now. */
export function getNextSendAllowedAt(state: ResendCooldownState): number {
  const { windowStartedAt, windowCount, lastSentAt, blockedUntil, frozenUntil } = state;
  const isWindowFull = windowStartedAt !== null && windowCount >= SEND_WINDOW_LIMIT;
  return Math.max(
    lastSentAt === null ? 0 : lastSentAt + RESEND_COOLDOWN_SECONDS * 1000,
    isWindowFull ? windowStartedAt + SEND_WINDOW_SECONDS * 1000 : 0,
    blockedUntil ?? 0,
    frozenUntil ?? 0,
  );
}

const getSecondsUntil = (time: number, now: number) => Math.max(0, Math.ceil((time - now) / 1000));

export const getSecondsUntilSend = (state: ResendCooldownState, now: number): number =>
  getSecondsUntil(getNextSendAllowedAt(believe(state, now)), now);

export const getSecondsUntilUnfrozen = (state: ResendCooldownState, now: number): number =>
  getSecondsUntil(believe(state, now).frozenUntil ?? 0, now);

/** True if the newest code is for this purpose and still valid. */
export function hasValidCode(
  { newestCode }: ResendCooldownState,
  now: number,
  purpose: CodePurpose = 'address',
): boolean {
  return newestCode !== null && newestCode.purpose === purpose && now < newestCode.validUntil;
}

/** "4:59" */
export function formatResendCountdown(seconds: number): string {
  const left = Math.max(0, Math.ceil(seconds));
  return `${Math.floor(left / 60)}:${String(left % 60).padStart(2, '0')}`;
}

/** "Next", or "Next in 45" during a wait. */
export function getCountdownTitle(label: string, seconds: number): string {
  if (seconds <= 0) return label;
  return `${label} in ${seconds > 60 ? formatResendCountdown(seconds) : Math.ceil(seconds)}`;
}

export const getResendTitle = (seconds: number): string => getCountdownTitle('Resend', seconds);

export const getFrozenMessage = (seconds: number): string =>
  `Too many attempts. Try again in ${formatResendCountdown(seconds)}`;
