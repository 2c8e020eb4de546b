import { createRetries } from './retries';

interface Reading {
  ask: () => void;
  cancel: () => void;
}

/**
 * Calls made during a reading lead to one more reading after it. A reading that failed is repeated until it succeeds.
 */
export function createReading(read: () => Promise<boolean>): Reading {
  let isAwaited = false;
  let isUnderWay = false;
  let isCancelled = false;

  const run = async () => {
    if (isUnderWay) return;
    isUnderWay = true;
    let isDone = true;
    while (isAwaited && isDone && !isCancelled) {
      isAwaited = false;
      isDone = await read();
    }
    isUnderWay = false;
    if (isCancelled) return;
    if (isDone) return retries.reset();
    isAwaited = true;
    retries.schedule();
  };
  const retries = createRetries(() => void run());

  return {
    ask() {
      isAwaited = true;
      void run();
    },
    cancel() {
      isCancelled = true;
      retries.stop();
    },
  };
}
