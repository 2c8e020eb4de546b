import { createPatience } from './patience';

export interface Reading {
  ask: () => void;
  cancel: () => void;
}

/**
 * Reads something anew whenever it is asked to: however many ask meanwhile, one reading follows the one that is under way,
 * and what could not be read is read again until it could.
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
    if (isDone) return patience.forget();
    isAwaited = true;
    patience.wait();
  };
  const patience = createPatience(() => void run());

  return {
    ask() {
      isAwaited = true;
      void run();
    },
    cancel() {
      isCancelled = true;
      patience.stop();
    },
  };
}
