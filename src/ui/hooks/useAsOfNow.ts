import { useSyncExternalStore } from 'react';
import { onAppStateChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

/** Calls `hear` every minute. The returned function stops that. */
export function onTimePassing(hear: () => void): () => void {
  const ticking = setInterval(hear, MINUTE_MS);
  // Also when the application returns to the foreground: timers stop while the phone sleeps, and its time zone may have
  // changed.
  const stopListening = onAppStateChange(hear);
  return () => {
    clearInterval(ticking);
    stopListening();
  };
}

/**
 * Returns the result of `read`, which depends on the present time, such as an age, and keeps it up to date while a page
 * stays open. The result must be a text, a number or a flag: the component is drawn again only when it changes.
 */
export const useAsOfNow = <Value extends string | number | boolean | undefined>(read: () => Value): Value =>
  useSyncExternalStore(onTimePassing, read);
