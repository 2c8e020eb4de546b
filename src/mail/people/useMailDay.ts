import { useSyncExternalStore } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { getMailDay } from './mailTime';

function listen(onChange: () => void): () => void {
  let midnight: ReturnType<typeof setTimeout>;
  const awaitMidnight = () => {
    const now = new Date();
    const next = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
    midnight = setTimeout(() => {
      onChange();
      awaitMidnight();
    }, next.getTime() - now.getTime());
  };
  awaitMidnight();
  // A phone that slept has missed it, or has travelled.
  const stopListening = onAppStateChange(onChange);
  return () => {
    clearTimeout(midnight);
    stopListening();
  };
}

/** The day by which rows tell when their mail came. */
export const useMailDay = (): string => useSyncExternalStore(listen, getMailDay);
