import { vi } from 'vitest';

const TICK_MS = 4;
const HURRY = 25;

/** Pauses and time limits pass much sooner, and answers still have time to arrive. Returns the end of it. */
export function hurryClock(): () => void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const ticking = setInterval(() => vi.advanceTimersByTime(TICK_MS * HURRY), TICK_MS);
  return () => {
    clearInterval(ticking);
    vi.useRealTimers();
  };
}
