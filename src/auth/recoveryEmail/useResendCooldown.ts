import { useEffect, useReducer, useSyncExternalStore } from 'react';
import { createSignal } from '@/platform/signal';
import type { RecoveryEmailError } from './recoveryEmailErrors';
import {
  type CodePurpose,
  createResendCooldownState,
  getNextSendAllowedAt,
  getSecondsUntilSend,
  getSecondsUntilUnfrozen,
  hasValidCode,
  type ResendCooldownState,
  recordError,
  recordSend,
} from './resendCooldown';

/** Of every account that asked for a code since the application began: a wait goes on when its screen is left. */
const records = createSignal<ReadonlyMap<string, ResendCooldownState>>(new Map());

const readRecord = (key: string) => records.get().get(key) ?? createResendCooldownState();

export interface ResendCooldown {
  /** Until the next code may be asked for. */
  secondsLeft: number;
  canSend: boolean;
  /** Whether the last code that was mailed is for this purpose, and can still be typed. */
  hasValidCode: boolean;
  /** Until codes are taken again. */
  frozenSecondsLeft: number;
  /** After the service has mailed a code. */
  markSent: () => void;
  /** After a request that failed, whatever the reason. */
  applyError: (error: RecoveryEmailError) => void;
}

/** `key`: see `getRecoveryCooldownKey`. */
export function useResendCooldown(key: string, purpose: CodePurpose = 'address'): ResendCooldown {
  const record = useSyncExternalStore(records.listen, () => readRecord(key));
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  const now = Date.now();
  const secondsLeft = getSecondsUntilSend(record, now);

  useEffect(() => {
    if (secondsLeft === 0) return;
    const timer = setTimeout(drawAgain, (getNextSendAllowedAt(record) - now) % 1000 || 1000);
    return () => clearTimeout(timer);
  }, [record, secondsLeft, now]);

  const update = (change: (state: ResendCooldownState, now: number) => ResendCooldownState) =>
    records.set(new Map(records.get()).set(key, change(readRecord(key), Date.now())));
  return {
    secondsLeft,
    canSend: secondsLeft === 0,
    hasValidCode: hasValidCode(record, now, purpose),
    frozenSecondsLeft: getSecondsUntilUnfrozen(record, now),
    markSent: () => update((state, time) => recordSend(state, time, purpose)),
    applyError: (error) => update((state, time) => recordError(state, time, error)),
  };
}
