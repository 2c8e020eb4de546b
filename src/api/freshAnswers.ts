import type { AccountGuard } from '@/accounts/accountGuard';

/**
 * Options for a request that always asks the service and doesn't keep its cache entry alive. If it fails, the answer
 * still has the data of an earlier request, so check `isSuccess`.
 */
export const ASK_SERVICE = { forceRefetch: true, subscribe: false } as const;

/**
 * Options for a hook whose data other devices may change. It asks again when the screen opens, the application returns
 * or the network is back.
 */
export const FRESH_AND_LIVE = {
  refetchOnMountOrArgChange: true,
  refetchOnFocus: true,
  refetchOnReconnect: true,
} as const;

/**
 * Reads data that has just been changed. A request with `ASK_SERVICE` joins one that is already running, whose answer may be
 * older than the change. In that case this asks once more.
 */
export async function askAfterChange<Answer extends { startedTimeStamp?: number }>(
  guard: AccountGuard,
  ask: () => PromiseLike<Answer>,
): Promise<Answer> {
  const begin = Date.now();
  const answer = await ask();
  return (answer.startedTimeStamp ?? begin) < begin && guard.isCurrent() ? ask() : answer;
}
