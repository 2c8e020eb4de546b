import { retryClock } from '@/platform/clock';
import { onNetworkReturn, whenInUse } from '@/platform/inUse';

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

/** Repeats a failed request until it succeeds, so that the screen doesn't stay wrong. In the background it rests. */
export function createRetries(askAgain: () => void): Retries {
  let failures = 0;
  const stops: (() => void)[] = [];

  const stop = () => {
    for (const end of stops.splice(0)) end();
  };
  const ask = () => {
    stop();
    askAgain();
  };
  return {
    schedule() {
      stop();
      const pause = Math.min(FIRST_PAUSE_MS * 2 ** failures, LONGEST_PAUSE_MS);
      const stopWaiting = retryClock.after(pause, () => stops.push(whenInUse(ask)));
      stops.push(stopWaiting, onNetworkReturn(ask));
      failures += 1;
    },
    reset() {
      failures = 0;
    },
    stop,
  };
}
