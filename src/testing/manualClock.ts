import type { Clock } from '@/platform/clock';

interface Alarm {
  at: number;
  ring: () => void;
}

/** Time that passes when the test says so. */
export function createManualClock() {
  let now = 0;
  const alarms = new Set<Alarm>();
  const clock: Clock = {
    after(milliseconds, ring) {
      const alarm = { at: now + milliseconds, ring };
      alarms.add(alarm);
      return () => alarms.delete(alarm);
    },
  };
  return {
    clock,
    /** Rings what is due, in its order; alarms set meanwhile count from their own moment. False when nothing rang. */
    pass(milliseconds: number): boolean {
      const end = now + milliseconds;
      let hasRung = false;
      for (;;) {
        const [next] = [...alarms].filter(({ at }) => at <= end).sort((a, b) => a.at - b.at);
        if (!next) break;
        now = Math.max(now, next.at);
        alarms.delete(next);
        hasRung = true;
        next.ring();
      }
      now = end;
      return hasRung;
    },
  };
}
