import type { Clock } from '@/platform/clock';

interface HeldClock extends Clock {
  /** Until the returned function is called, no new time begins to run. Times that run already go on. */
  hold: () => () => void;
}

export function createHeldClock(clock: Clock): HeldClock {
  let isHeld = false;
  const waiting = new Set<() => void>();
  return {
    after(milliseconds, action) {
      let cancel = () => {};
      const begin = () => {
        cancel = clock.after(milliseconds, action);
      };
      if (isHeld) waiting.add(begin);
      else begin();
      return () => {
        waiting.delete(begin);
        cancel();
      };
    },
    hold() {
      isHeld = true;
      return () => {
        isHeld = false;
        const begun = [...waiting];
        waiting.clear();
        for (const begin of begun) begin();
      };
    },
  };
}
