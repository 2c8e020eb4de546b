import { useEffect } from 'react';

/** Shared by all sign-in screens: an invitation may open a second one above the first. */
let current: AbortController | undefined;

const giveUp = () => current?.abort();

function begin(): AbortSignal {
  giveUp();
  current = new AbortController();
  return current.signal;
}

/**
 * Allows one sign-in request at a time: a new one cancels the one before. The request is also cancelled when the user
 * changes the user name or leaves the screen.
 */
export function useAttempt(username: string) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of the name that counts
  useEffect(() => giveUp, [username]);
  return { begin, giveUp };
}
