import { onTestFinished, vi } from 'vitest';

const TICK_MS = 4;
const HURRY = 25;

/** Shortens pauses and time limits, but leaves answers enough time to arrive. Returns the end of it, which comes at the latest with the test. */
export function hurryClock(): () => void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const ticking = setInterval(() => vi.advanceTimersByTime(TICK_MS * HURRY), TICK_MS);
  const end = () => {
    clearInterval(ticking);
    vi.useRealTimers();
  };
  onTestFinished(end);
  return end;
}
