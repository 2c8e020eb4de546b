/** Events that follow within this time are applied together. */
const BURST_MS = 100;

/**
 * Applies the first event at once and those of the next 100 ms together, in their order: a burst draws the list ten
 * times a second at most.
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
