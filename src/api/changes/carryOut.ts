import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { deviceClock, retryClock } from '@/platform/clock';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { SensitiveActionError, toIdentityGateError } from '../identity/failures';
import type { ApiError } from '../types';
import { type ChangeEnd, isPerhapsDone, isStillUnderWay, type KnownEnd, type Refusals } from './ends';
import { type Turn, takeTurn } from './turns';

/** How long the screen waits for an answer from the service before it says that the result is unknown. */
const PATIENCE_MS = 3000;
/** A request that the device has given up waiting for has arrived by then, or never will. */
const LATEST_ARRIVAL_MS = 10_000;
/** How long the next change waits for one whose result can't be found out. */
const LONGEST_TURN_MS = 60_000;
const LONGEST_PAUSE_MS = 30_000;
/** The pause after a "no". Some questions are a sign-in, and too many of those lock an account. */
const PAUSE_AFTER_NO_MS = 5000;

/** Null if the service doesn't answer. */
export type Holding<Answer> = boolean | null | { answer: Answer };

/** "No", with the service's reason. It then takes the place of the error that left the result open. */
interface Refusal {
  refusal: ApiError;
}

export interface Change<Answer> {
  /** What the change is about. Changes with a common subject are sent one after another. */
  subjects: readonly string[];
  /** The account that the change belongs to. By default the one on screen. */
  guard?: AccountGuard;
  /**
   * Sends the request when its turn has come. Create short-lived values here, such as a signature. If you wait for
   * something before the request, check the guard again, or the request is sent for another account. The request needs
   * a time limit, after which its answer counts as lost.
   */
  send: () => PromiseLike<{ data?: Answer; error?: unknown }>;
  /**
   * Called instead of `send` if another account is on screen when the turn has come. Without it, the change is dropped.
   * The result isn't reported.
   */
  sendAfterSwitch?: () => PromiseLike<unknown>;
  /**
   * Asks the service whether the change was made. Return null if it doesn't answer, and "unclear" if it has nothing that
   * shows the change. After a refusal, return true only if this very request made the change. If the service repeats
   * what the lost answer said, return it as `answer`. `isSettled`: the request can't arrive any more, so that a "no" is
   * final.
   */
  holds: (error: ApiError, isSettled: boolean) => PromiseLike<Holding<Answer> | Refusal | 'unclear'>;
  /** The service's answers to the same request the second time. The network may repeat a request by itself. */
  whenRepeated?: Refusals;
  /**
   * What follows on this device after the change was made, even if that becomes known late. The result is reported
   * after it. If the answer was lost, `holds` has just read the service's data, so don't read it again.
   */
  whenDone?: (answer?: Answer) => unknown;
}

/**
 * Changes something at the service. It continues after the screen has closed. If the answer is lost, it asks the
 * service whether the change was made.
 */
export async function carryOut<Answer>(change: Change<Answer>): Promise<ChangeEnd<Answer>> {
  const { guard = guardAccount(), whenRepeated = [] } = change;
  const turn = takeTurn(change.subjects, guard);
  const finish = (end: KnownEnd<Answer>) => finishChange(change, turn, end);
  // Without a change to wait for, the request is sent at once: the account may be about to leave the screen.
  if (turn.begin) await turn.begin;
  if (!guard.isCurrent()) {
    await change.sendAfterSwitch?.();
    return finish({ kind: 'left' });
  }

  const { answer, error, hadNetwork } = await send(change);
  if (!guard.isCurrent()) return finish({ kind: 'left' });
  if (!error) return finish({ kind: 'done', answer });
  if (!isPerhapsDone(error, hadNetwork, whenRepeated)) return finish({ kind: 'failed', error });

  const letNextBegin = deviceClock.after(LONGEST_TURN_MS, turn.end);
  const search = findOut(error, { ask: async (isSettled) => change.holds(error, isSettled), guard, turn });
  const known = search.end.then((end) => {
    letNextBegin();
    return finish(end);
  });
  const doubt = search.unanswered.then((): ChangeEnd<Answer> => ({ kind: 'unknown', error, known }));
  return Promise.race([known, doubt]);
}

const toDone = <Answer>(isHeld: true | { answer: Answer }): KnownEnd<Answer> =>
  isHeld === true ? { kind: 'done' } : { kind: 'done', answer: isHeld.answer };

async function finishChange<Answer>(
  { whenDone }: Change<Answer>,
  turn: Turn,
  end: KnownEnd<Answer>,
): Promise<KnownEnd<Answer>> {
  turn.forget();
  try {
    // The next change starts from what this one has put into the store. It doesn't wait for what `whenDone` reads
    // again.
    const following = end.kind === 'done' ? whenDone?.(end.answer) : undefined;
    turn.end();
    await following;
  } catch (failure) {
    turn.end();
    console.error('[Changes] The work after a change has failed:', failure);
  }
  return end;
}

/** Never throws. `hadNetwork` is false if the request can't have left the device. */
async function send<Answer>(
  change: Change<Answer>,
): Promise<{ answer?: Answer; error?: ApiError; hadNetwork: boolean }> {
  let hadNetwork = isOnline();
  const stopListening = onConnectivityChange(() => {
    hadNetwork = true;
  });
  try {
    const { data, error } = await change.send();
    return { answer: data, error: error as ApiError | undefined, hadNetwork };
  } catch (failure) {
    return { error: readThrown(failure), hadNetwork };
  } finally {
    stopListening();
  }
}

function readThrown(failure: unknown): ApiError {
  if (failure instanceof SensitiveActionError) return toIdentityGateError(failure);
  if (!(failure instanceof Error)) return failure as ApiError;
  console.error('[Changes] A change could not be sent:', failure);
  return { status: 'CUSTOM_ERROR', error: String(failure) };
}

interface Search<Answer> {
  ask: (isSettled: boolean) => Promise<Holding<Answer> | Refusal | 'unclear'>;
  guard: AccountGuard;
  turn: Turn;
}

/** Asks repeatedly until the service has said whether the change was made. */
function findOut<Answer>(error: ApiError, { ask, guard, turn }: Search<Answer>) {
  let isHeld: Holding<Answer> | 'unclear' = null;
  let isPatient = true;
  let mayStillArrive = isStillUnderWay(error);
  let loseHope = () => {};
  const unanswered = new Promise<void>((resolve) => {
    loseHope = resolve;
  });
  const stops = [
    deviceClock.after(PATIENCE_MS, () => {
      isPatient = false;
      if (isHeld === null) loseHope();
    }),
    deviceClock.after(LATEST_ARRIVAL_MS, () => {
      mayStillArrive = false;
    }),
  ];

  const search = async (): Promise<KnownEnd<Answer>> => {
    for (let tries = 1; guard.isCurrent(); tries += 1) {
      const isSettled = !mayStillArrive;
      const reply = await ask(isSettled).catch(reportUnanswered);
      const refusal = isRefusal(reply) ? reply.refusal : error;
      isHeld = isRefusal(reply) ? false : reply;
      if (!guard.isCurrent()) break;
      if (isHeld === 'unclear') return { kind: 'unclear', error };
      if (isHeld) return toDone(isHeld);
      if (turn.isFollowed()) return { kind: 'left' };
      if (isHeld === false && isSettled) return { kind: 'failed', error: refusal };
      if (isHeld === null && !isPatient) loseHope();
      const pause = isHeld === false ? PAUSE_AFTER_NO_MS : tries * 1000;
      await pauseOrNetwork(Math.min(pause, LONGEST_PAUSE_MS));
    }
    return { kind: 'left' };
  };
  const stopClocks = () => {
    for (const stop of stops) stop();
  };
  return { end: search().finally(stopClocks), unanswered };
}

const isRefusal = (reply: unknown): reply is Refusal =>
  typeof reply === 'object' && reply !== null && 'refusal' in reply;

function reportUnanswered(failure: unknown): null {
  console.error('[Changes] The service could not be asked whether a change was made:', failure);
  return null;
}

/** Ends early when the network comes back. */
const pauseOrNetwork = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => {
    const end = () => {
      cancel();
      stopListening();
      resolve();
    };
    const cancel = retryClock.after(milliseconds, end);
    const stopListening = onConnectivityChange((online) => online && end());
  });
