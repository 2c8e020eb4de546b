import { guardAccount } from '@/accounts/accountGuard';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';

/**
 * The list and the count follow by themselves. When the answer was lost, or another device was faster, the list tells
 * whether the sender is still blocked.
 */
export const unblockSender =
  (id: string): AppThunk<Promise<'unblocked' | 'failed' | 'left'>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(
      blacklistApi.endpoints.deleteSenderFromBlacklist.initiate(id, { track: false }),
    );
    const failure = error as Partial<ApiError> | undefined;
    let isBlocked = failure !== undefined;
    if (guard.isCurrent() && failure && (isOutage(failure) || failure.status === 404)) {
      const read = () => dispatch(blacklistApi.endpoints.getSenders.initiate(undefined, ANEW));
      const { data } = await askAfterChange(guard, read);
      isBlocked = data?.results?.some((sender) => sender.id === id) ?? true;
    }
    if (!guard.isCurrent()) return 'left';
    return isBlocked ? 'failed' : 'unblocked';
  };
