import { useSyncExternalStore } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { useAppSelector } from '@/store/hooks';
import { type DateInput, formatMobileShortTimestamp } from '@/ui/dates';

const MINUTE_MS = 60_000;

function listen(onChange: () => void): () => void {
  const ticking = setInterval(onChange, MINUTE_MS);
  // A phone that slept has missed some.
  const stopListening = onAppStateChange(onChange);
  return () => {
    clearInterval(ticking);
    stopListening();
  };
}

const getMinute = () => Math.floor(Date.now() / MINUTE_MS);

/** How long ago a letter came. It stays true while the letter is open. */
export function MessageAge({ date }: { date: DateInput }) {
  const timeZone = useAppSelector(({ user }) => user.data?.timezone);
  useSyncExternalStore(listen, getMinute);
  return formatMobileShortTimestamp(date, timeZone);
}
