import { useEffect } from 'react';

/** Of all sign-in screens: an invitation may have opened a second one. */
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of the name that counts
  useEffect(() => giveUp, [username]);
  return { begin, giveUp };
}
