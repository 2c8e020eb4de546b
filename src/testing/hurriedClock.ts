import { vi } from 'vitest';

const TICK_MS = 4;
const HURRY = 25;

/** Shortens pauses and time limits, but leaves answers enough time to arrive. Returns the end of it. */
export function hurryClock(): () => void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const ticking = setInterval(() => vi.advanceTimersByTime(TICK_MS * HURRY), TICK_MS);
  return () => {
    clearInterval(ticking);
    vi.useRealTimers();
  };
}
