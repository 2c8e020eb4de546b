import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { SensitiveActionError, toIdentityGateError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import { deviceClock } from '@/platform/clock';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { type ChangeEnd, isPerhapsDone, isStillUnderWay, type KnownEnd, type Refusals } from './ends';
import { type Turn, takeTurn } from './turns';

/** How long the screen waits for a service that can't be asked, before it says that nobody knows. */
const PATIENCE_MS = 3000;
/** A request that nobody waits for any more has done its work by then, or never will. */
const LATEST_ARRIVAL_MS = 10_000;
/** The next change waits no longer for one whose end can't be found out. */
const LONGEST_TURN_MS = 60_000;
const LONGEST_PAUSE_MS = 30_000;
/** Between two "not yet". Some questions are a sign-in, and too many of those lock an account. */
const PAUSE_AFTER_NO_MS = 5000;

export type Holding<Answer> = boolean | null | { answer: Answer };

export interface Change<Answer> {
  /** What it is about. Changes that share a subject are sent one after another. */
  subjects: readonly string[];
  /** The account that it belongs to. Left out: the one on screen. */
  guard?: AccountGuard;
  /**
   * Asks the service for it, when its turn has come: what lasts for seconds only, such as a signature, is made here. Whoever
   * waits for something before the request asks the guard again, or it goes out in the name of the next account. The request
   * has its own limit, behind which its answer counts as lost.
   */
  send: () => PromiseLike<{ data?: Answer; error?: unknown }>;
  /**
   * Asks the service whether it holds; null when there is no answer. After a refusal it is true only for what this very
   * request has done. Where the service says again what the lost answer said, that is handed on. Left out where nothing at the
   * service can tell: then a lost answer is a failure.
   * `isSettled`: the request can't be at work any more, so that a "no" is the end.
   */
  holds?: (error: ApiError, isSettled: boolean) => PromiseLike<Holding<Answer>>;
  /** What the service answers to whoever asks for the same twice: the network may repeat a request by itself. */
  whenRepeated?: Refusals;
  /**
   * What follows on this device once it holds, however late that turns out. The end is told behind it. Without an answer `holds`
   * has just read what the service has: nobody needs to wait for that again.
   */
  whenDone?: (answer?: Answer) => unknown;
}

/**
 * The one way to change something at the service. It goes to its end also when the screen that asked has closed, and knows
 * that end: a lost answer is made up for by asking what holds.
 */
export async function carryOut<Answer>(change: Change<Answer>): Promise<ChangeEnd<Answer>> {
  const { guard = guardAccount(), whenRepeated = [] } = change;
  const turn = takeTurn(change.subjects, guard);
  const finish = (end: KnownEnd<Answer>) => finishChange(change, turn, end);
  // Alone it is sent at once: the account may be about to leave the screen.
  if (turn.begin) await turn.begin;
  if (!guard.isCurrent()) return finish({ kind: 'left' });

  const { answer, error, hadNetwork } = await send(change);
  if (!guard.isCurrent()) return finish({ kind: 'left' });
  if (!error) return finish({ kind: 'done', answer });
  const { holds } = change;
  if (!holds || !isPerhapsDone(error, hadNetwork, whenRepeated)) return finish({ kind: 'failed', error });

  const letNextBegin = deviceClock.after(LONGEST_TURN_MS, turn.end);
  const search = findOut(error, { ask: async (isSettled) => holds(error, isSettled), guard, turn });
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
    // The next one begins with what this one has left in the store, and doesn't wait for what is read anew.
    const following = end.kind === 'done' ? whenDone?.(end.answer) : undefined;
    turn.end();
    await following;
  } catch (failure) {
    turn.end();
    console.error('[Changes] What follows from a change has failed:', failure);
  }
  return end;
}

/** Nothing is thrown. `hadNetwork` is false when the request can't have left the device. */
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
  ask: (isSettled: boolean) => Promise<Holding<Answer>>;
  guard: AccountGuard;
  turn: Turn;
}

/** Asks at once, then again and again until the service has said what holds. */
function findOut<Answer>(error: ApiError, { ask, guard, turn }: Search<Answer>) {
  let isHeld: Holding<Answer> = null;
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
      isHeld = await ask(isSettled).catch(reportUnanswered);
      if (!guard.isCurrent()) break;
      if (isHeld) return toDone(isHeld);
      if (turn.isFollowed()) return { kind: 'left' };
      if (isHeld === false && isSettled) return { kind: 'failed', error };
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

function reportUnanswered(failure: unknown): null {
  console.error('[Changes] The service could not be asked what holds:', failure);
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
    const cancel = deviceClock.after(milliseconds, end);
    const stopListening = onConnectivityChange((online) => online && end());
  });
