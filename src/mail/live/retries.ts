import { retryClock } from '@/platform/clock';
import { onNetworkReturn } from '@/platform/networkReturn';

const FIRST_PAUSE_MS = 3000;
const LONGEST_PAUSE_MS = 60_000;

interface Retries {
  /** After a failure: asks again after a pause, each twice as long as the last, or as soon as the connection returns. */
  schedule: () => void;
  /** The next failure is the first again. */
  reset: () => void;
  /** Nothing is asked any more until the next `schedule`. */
  stop: () => void;
}

/** Repeats a failed request until it succeeds, so that the screen doesn't stay wrong. */
export function createRetries(askAgain: () => void): Retries {
  let failures = 0;
  let stopWaiting = () => {};
  let stopWatching = () => {};

  const stop = () => {
    stopWaiting();
    stopWatching();
  };
  const ask = () => {
    stop();
    askAgain();
  };
  return {
    schedule() {
      stop();
      stopWaiting = retryClock.after(Math.min(FIRST_PAUSE_MS * 2 ** failures, LONGEST_PAUSE_MS), ask);
      failures += 1;
      stopWatching = onNetworkReturn(ask);
    },
    reset() {
      failures = 0;
    },
    stop,
  };
}
