import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import { onConnectivityChange } from '@/platform/connectivity';
import type { Signal } from '@/platform/signal';

const SAVE_DELAY_MS = 1000;
const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;
/** Every save uploads all files anew: large ones are given time between two of them. */
const HEAVY_SAVE_INTERVAL_MS = 30_000;

interface SaveTimerOptions {
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get'>;
  save: () => void;
}

/** Says when a letter is saved next. */
export function createSaveTimer({ clock, appState, save }: SaveTimerOptions) {
  let stop: (() => void) | null = null;
  let stopWaitingForLine = () => {};
  let retryDelay = FIRST_RETRY_MS;
  let isResting = false;
  /** Something has changed since the rest began. */
  let isSaveWaiting = false;
  let stopRest = () => {};

  function cancel(): void {
    stop?.();
    stop = null;
    stopWaitingForLine();
    isSaveWaiting = false;
  }

  function schedule(delay: number): void {
    cancel();
    stop = clock.after(delay, save);
  }

  return {
    cancel,
    isSet: () => stop !== null || isSaveWaiting,

    /** The letter has changed. */
    start(): void {
      if (appState.get() !== 'active') schedule(0);
      else if (isResting) isSaveWaiting = true;
      else schedule(SAVE_DELAY_MS);
    },

    /** The next one is due when the line is back, or after a while that grows. */
    retry(): void {
      schedule(retryDelay);
      stopWaitingForLine = onConnectivityChange((isOnline) => isOnline && save());
      retryDelay = Math.min(retryDelay * 2, LONGEST_RETRY_MS);
    },

    succeed(): void {
      retryDelay = FIRST_RETRY_MS;
    },

    /** A save with large files begins: what changes from now on waits for the next one. */
    rest(): void {
      isResting = true;
      stopRest();
      stopRest = clock.after(HEAVY_SAVE_INTERVAL_MS, () => {
        isResting = false;
        if (isSaveWaiting) save();
      });
    },
  };
}
