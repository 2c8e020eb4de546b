import { useEffect, useRef } from 'react';

/**
 * One sign-in under way at a time: whoever begins another has given the first one up. An attempt also ends with the
 * user name that it was made for, and with the screen.
 */
export function useAttempt(username: string) {
  const current = useRef<AbortController>(undefined);
  const giveUp = () => current.current?.abort();
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of the name that counts
  useEffect(() => giveUp, [username]);
  return {
    giveUp,
    begin: (): AbortSignal => {
      giveUp();
      current.current = new AbortController();
      return current.current.signal;
    },
  };
}
