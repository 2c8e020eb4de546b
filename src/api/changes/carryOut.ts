import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { SensitiveActionError, toIdentityGateError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import { deviceClock, waitAtMost } from '@/platform/clock';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { type ChangeEnd, isStillUnderWay, judgeFailure, type KnownEnd, type Refusals } from './ends';
import { type Turn, takeTurn } from './turns';

/** How long the screen waits for a service that can't be asked, before it says that nobody knows. */
const PATIENCE_MS = 3000;
/** A request that nobody waits for any more has done its work by then, or never will. */
const LATEST_ARRIVAL_MS = 10_000;
/** The next change waits no longer for one whose end can't be found out. */
const LONGEST_TURN_MS = 60_000;
const LONGEST_PAUSE_MS = 30_000;

export interface Change<Answer> {
  /** What it is about. Changes that share a subject are sent one after another. */
  subjects: readonly string[];
  /** The account that it belongs to. Left out: the one on screen. */
  guard?: AccountGuard;
  /**
   * Asks the service for it, when its turn has come: what lasts for seconds only, such as a signature, is made here. The
   * request has its own limit, behind which its answer counts as lost.
   */
  send: () => PromiseLike<{ data?: Answer; error?: unknown }>;
  /**
   * Asks the service whether it holds; null when there is no answer. After a refusal it is true only for what this very
   * request has done. Left out where nothing at the service can tell: then a lost answer is a failure.
   * `isSettled`: the request can't be at work any more, so that a "no" is the end.
   */
  holds?: (error: ApiError, isSettled: boolean) => PromiseLike<boolean | null>;
  /** What the service answers to whoever asks for the same twice: the network may repeat a request by itself. */
  whenRepeated?: Refusals;
  /** What follows on this device once it holds, however late that turns out. The end is told behind it. */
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
  const verdict = judgeFailure(error, hadNetwork, whenRepeated);
  const { holds } = change;
  if (verdict === 'failed' || !holds) return finish({ kind: 'failed', error });

  const ask = async (isSettled = true) => holds(error, isSettled);
  if (verdict === 'perhaps-repeated') {
    const isHeld = await waitAtMost(deviceClock, PATIENCE_MS, ask().catch(reportUnanswered), null);
    if (!guard.isCurrent()) return finish({ kind: 'left' });
    return finish(isHeld ? { kind: 'done' } : { kind: 'failed', error });
  }

  const letNextBegin = deviceClock.after(LONGEST_TURN_MS, turn.end);
  const search = findOut(error, { ask, guard, turn });
  const known = search.end.then((end) => {
    letNextBegin();
    return finish(end);
  });
  const doubt = search.unanswered.then((): ChangeEnd<Answer> => ({ kind: 'unknown', error, known }));
  return Promise.race([known, doubt]);
}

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

interface Search {
  ask: (isSettled: boolean) => Promise<boolean | null>;
  guard: AccountGuard;
  turn: Turn;
}

/** Asks at once, then again and again until the service has said what holds. */
function findOut(error: ApiError, { ask, guard, turn }: Search) {
  const begin = Date.now();
  const provesNothingFor = isStillUnderWay(error) ? LATEST_ARRIVAL_MS : 0;
  let isHeld: boolean | null = null;
  let loseHope = () => {};
  const unanswered = new Promise<void>((resolve) => {
    loseHope = resolve;
  });
  const losePatience = () => {
    if (isHeld === null) loseHope();
  };
  const stopPatience = deviceClock.after(PATIENCE_MS, losePatience);

  const search = async (): Promise<KnownEnd<never>> => {
    for (let tries = 1; ; tries += 1) {
      const isSettled = Date.now() - begin >= provesNothingFor;
      isHeld = await ask(isSettled).catch(reportUnanswered);
      if (!guard.isCurrent()) return { kind: 'left' };
      if (isHeld) return { kind: 'done' };
      if (turn.isFollowed()) return { kind: 'left' };
      if (isHeld === false && isSettled) return { kind: 'failed', error };
      if (Date.now() - begin >= PATIENCE_MS) losePatience();
      await pauseOrNetwork(Math.min(tries * 1000, LONGEST_PAUSE_MS));
    }
  };
  return { end: search().finally(stopPatience), unanswered };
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
