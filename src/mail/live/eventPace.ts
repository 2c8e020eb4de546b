/** So long after an event the next ones wait for each other. */
const BURST_MS = 100;

/**
 * Applies an event at once, and those that follow on its heels together: however many there are in a second, the list
 * is drawn ten times at most. Their order is kept.
 */
export function createEventPace() {
  let waiting: (() => void)[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  const applyWaiting = () => {
    const burst = waiting;
    waiting = [];
    timer = burst.length > 0 ? setTimeout(applyWaiting, BURST_MS) : undefined;
    for (const apply of burst) {
      try {
        apply();
      } catch (error) {
        console.error('[WebSocket] An event could not be applied:', error);
      }
    }
  };

  return {
    receive(apply: () => void): void {
      waiting.push(apply);
      if (timer === undefined) applyWaiting();
    },
    cancel(): void {
      waiting = [];
      clearTimeout(timer);
    },
  };
}
