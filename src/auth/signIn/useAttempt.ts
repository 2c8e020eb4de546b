import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import type { StoreState } from '@/store/state';

/** Outlives the screen: see below. */
let current: AbortController | undefined;

const giveUp = () => current?.abort();

function begin(): AbortSignal {
  giveUp();
  current = new AbortController();
  return current.signal;
}

/**
 * One sign-in under way at a time: whoever begins another has given the first one up. An attempt also ends with the
 * user name that it was made for, and when the user leaves the screen.
 */
export function useAttempt(username: string) {
  const store = useStore<StoreState>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of the name that counts
  useEffect(() => {
    const isSignedIn = () => userSelectors.isAuthenticated(store.getState());
    const wasSignedIn = isSignedIn();
    return () => {
      // When the device's last session ends, the screens are built anew around somebody who is just signing in.
      const isLeftByUser = isSignedIn() === wasSignedIn;
      if (isLeftByUser) giveUp();
    };
  }, [username]);
  return { begin, giveUp };
}
