import { guardAccount } from '@/accounts/accountGuard';
import type { StoreAccess, StoreState } from '@/store/state';
import { getStoreAccess } from '../pipeline/apiBaseQuery';

interface RequestLifecycle<Data> {
  getState: () => unknown;
  dispatch: StoreAccess['dispatch'];
  queryFulfilled: Promise<{ data: Data }>;
}

/**
 * Passes a request's answer to the store, unless another account has become active meanwhile. The caller gets a failure
 * anyway; here it is only logged.
 */
export function receiveAnswer<Arg, Data>(
  write: (data: Data, store: StoreAccess, arg: Arg, stateWhenAsked: StoreState) => void,
  failureTitle?: string,
) {
  return async (arg: Arg, lifecycle: RequestLifecycle<Data>): Promise<void> => {
    const store = getStoreAccess(lifecycle);
    const guard = guardAccount(store.getState);
    const stateWhenAsked = store.getState();
    const answer = await lifecycle.queryFulfilled.catch((failure) => {
      if (failureTitle && guard.isCurrent()) console.error(failureTitle, failure.error);
      return null;
    });
    if (answer && guard.isCurrent()) write(answer.data, store, arg, stateWhenAsked);
  };
}
