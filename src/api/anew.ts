import type { AccountGuard } from '@/accounts/accountGuard';

/**
 * How a request is started that asks the service whatever the cache holds, and that nobody goes on watching. When it fails,
 * the answer still brings the data of an earlier one: `isSuccess` tells.
 */
export const ANEW = { forceRefetch: true, subscribe: false } as const;

/** How a hook watches what other devices change too: it asks when it begins, and when the application or network is back. */
export const FRESH_AND_LIVE = {
  refetchOnMountOrArgChange: true,
  refetchOnFocus: true,
  refetchOnReconnect: true,
} as const;

/**
 * For what is known to have changed by now. Started `ANEW`, a request joins one that is under way, whose answer may be
 * older: then it is made once more.
 */
export async function askAfterChange<Answer extends { startedTimeStamp?: number }>(
  guard: AccountGuard,
  ask: () => PromiseLike<Answer>,
): Promise<Answer> {
  const begin = Date.now();
  const answer = await ask();
  return (answer.startedTimeStamp ?? begin) < begin && guard.isCurrent() ? ask() : answer;
}
