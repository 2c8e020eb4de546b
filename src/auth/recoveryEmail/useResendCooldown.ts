import { useEffect, useReducer, useSyncExternalStore } from 'react';
import { createSignal } from '@/platform/signal';
import { parseRecoveryEmailError, type RecoveryEmailError } from './recoveryEmailErrors';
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

/** The records of all accounts since the application started. A wait continues after its screen is closed. */
const records = createSignal<ReadonlyMap<string, ResendCooldownState>>(new Map());

const readRecord = (key: string) => records.get().get(key) ?? createResendCooldownState();

export interface ResendCooldown {
  /** Seconds until another code can be mailed. */
  secondsLeft: number;
  canSend: boolean;
  /** The same at the moment of the call, for work that has waited. */
  mustWait: () => boolean;
  /** True if the newest code is for this purpose and still valid. */
  hasValidCode: boolean;
  /** Seconds until codes are accepted again. */
  frozenSecondsLeft: number;
  /** Call this after the service has mailed a code. */
  markSent: () => void;
  /** Call this after any failed request. */
  applyError: (error: RecoveryEmailError) => void;
}

/** `key`: from `getRecoveryCooldownKey`. */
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
    mustWait: () => getSecondsUntilSend(readRecord(key), Date.now()) > 0,
    hasValidCode: hasValidCode(record, now, purpose),
    frozenSecondsLeft: getSecondsUntilUnfrozen(record, now),
    markSent: () => update((state, time) => recordSend(state, time, purpose)),
    applyError: (error) => update((state, time) => recordError(state, time, error, purpose)),
  };
}

/** Notes the service's answer to a request for a code: a code was mailed, or the user has to wait. */
export async function noteAnswer<Answer extends { error?: unknown }>(
  { markSent, applyError }: ResendCooldown,
  exchange: PromiseLike<Answer>,
): Promise<Answer> {
  const answer = await exchange;
  if (answer.error) applyError(parseRecoveryEmailError(answer.error));
  else markSent();
  return answer;
}
