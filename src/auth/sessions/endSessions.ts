import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { userApi } from '../userApi';
import { settingApi } from './settingApi';

/** "left": another account is on screen now, and none of it is its business. */
type Ending = 'ended' | 'failed' | 'left';

/**
 * Signs the account out in other places. The service takes an empty list for this very session, so none is ever sent.
 * When its answer was lost, the list tells whether the sessions are gone.
 */
export const endSessions =
  (ids: readonly string[]): AppThunk<Promise<Ending>> =>
  async (dispatch, getState) => {
    const named = ids.filter((id) => id !== '');
    if (named.length === 0) return 'failed';
    const guard = guardAccount(getState);
    const { error } = await dispatch(userApi.endpoints.logout.initiate(named, { track: false }));
    if (!guard.isCurrent()) return 'left';
    if (error && !isOutage(error as ApiError)) return 'failed';

    const read = () => dispatch(settingApi.endpoints.getSessions.initiate(undefined, ANEW));
    const { data } = await askAfterChange(guard, read);
    if (!guard.isCurrent()) return 'left';
    if (!error) return 'ended';
    return data?.sessions && !data.sessions.some(({ id }) => named.includes(id)) ? 'ended' : 'failed';
  };
