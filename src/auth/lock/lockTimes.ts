/*
 * Holds the lock times a user can choose and decides whether an absence was long enough to lock.
 * Labels and durations come from the same list.
 */
import type { LockTime } from '../types';

export interface LockTimeOption {
  value: LockTime;
  label: string;
  /** How long the application may stay in the background before it locks; null: it never locks. */
  durationMs: number | null;
}

const NEVER: LockTimeOption = { value: 'never', label: 'Never', durationMs: null };

export const DEFAULT_LOCK_TIME = NEVER.value;

export const LOCK_TIME_OPTIONS: readonly LockTimeOption[] = [
  NEVER,
  { value: 'immediate', label: 'Immediately', durationMs: 0 },
  { value: '5min', label: '5 minutes', durationMs: 5 * 60_000 },
  { value: '15min', label: '15 minutes', durationMs: 15 * 60_000 },
  { value: '30min', label: '30 minutes', durationMs: 30 * 60_000 },
  { value: '1hour', label: '1 hour', durationMs: 60 * 60_000 },
];

/**
 * A value that isn't in the list, such as '10min', is treated as `NEVER`.
 */
function findLockTimeOption(value: unknown): LockTimeOption {
  return LOCK_TIME_OPTIONS.find((option) => option.value === value) ?? NEVER;
}

export function isLockTimeOption(value: unknown): value is LockTime {
  return LOCK_TIME_OPTIONS.some((option) => option.value === value);
}

export function getLockTimeLabel(value: LockTime): string {
  return findLockTimeOption(value).label;
}

/**
 * The limit itself counts: with '5min', 299,999 ms don't lock and 300,000 ms do; 'immediate' locks
 * even at 0 ms. Null must be ruled out first, because JavaScript compares it as 0 and 'never'
 * would lock at once.
 */
export function shouldLockAfterBackground(lockTime: LockTime, elapsedMs: number): boolean {
  const { durationMs } = findLockTimeOption(lockTime);
  return durationMs !== null && elapsedMs >= durationMs;
}
