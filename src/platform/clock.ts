/** Code that waits takes a clock, so that its tests need not wait. */
export interface Clock {
  /** Returns the cancellation. */
  after: (milliseconds: number, action: () => void) => () => void;
}

const LONGEST_GRACE_MS = 2000;

/**
 * When a phone wakes up, its timers run before it hands over what has arrived meanwhile. So a late timer waits a little
 * longer, or an answer that is there would count as missing.
 */
export const deviceClock: Clock = {
  after(milliseconds, action) {
    const due = Date.now() + milliseconds;
    let timer = setTimeout(() => {
      const delay = Date.now() - due;
      if (delay > 0) timer = setTimeout(action, Math.min(delay, LONGEST_GRACE_MS));
      else action();
    }, milliseconds);
    return () => clearTimeout(timer);
  },
};

const RETRY_SPREAD = 0.5;

/**
 * For pauses before another attempt. An outage ends for all devices at the same moment. They don't all come back at
 * once, because each pause is longer than given, by up to a half.
 */
export const retryClock: Clock = {
  after: (milliseconds, action) =>
    deviceClock.after(milliseconds * (1 + Math.random() * RETRY_SPREAD), action),
};

/** The result of the work, or `otherwise` when it takes too long. The work itself goes on. */
export const waitAtMost = <Result>(
  clock: Clock,
  milliseconds: number,
  work: Promise<Result>,
  otherwise: Result,
): Promise<Result> =>
  new Promise((resolve, reject) => {
    const stop = clock.after(milliseconds, () => resolve(otherwise));
    work.finally(stop).then(resolve, reject);
  });

/**
 * In milliseconds. A phone's clock may run ahead and be corrected later. A time noted meanwhile lies in the future: it
 * counts as long past.
 */
export const getElapsed = (since: number, now: number): number =>
  since <= now ? now - since : Number.POSITIVE_INFINITY;
