import { useSyncExternalStore } from 'react';
import { onAppStateChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

/** Hears every minute that time has passed. Returns the end of it. */
export function onTimePassing(hear: () => void): () => void {
  const ticking = setInterval(hear, MINUTE_MS);
  // A phone that slept has missed some, or has travelled.
  const stopListening = onAppStateChange(hear);
  return () => {
    clearInterval(ticking);
    stopListening();
  };
}

/**
 * What `read` makes of the present time, such as an age: it stays true on a page that is left open. It is a text, a number
 * or a flag, and the view is drawn anew only when it changes.
 */
export const useAsOfNow = <Value extends string | number | boolean | undefined>(read: () => Value): Value =>
  useSyncExternalStore(onTimePassing, read);
