import type { Clock } from '@/platform/clock';

interface Alarm {
  at: number;
  ring: () => void;
}

/** A clock that only the test moves. */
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
    /** Runs the due alarms in order. Alarms set meanwhile count from that moment. False when none was due. */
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
