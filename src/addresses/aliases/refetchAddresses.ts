import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import { aliasApi } from './aliasApi';

/** Shows what a change did. The change stands whatever becomes of the new list. */
export const refetchAddresses =
  ({ countsHidden = false } = {}): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    await dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));
    if (countsHidden && guard.isCurrent()) {
      await dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ANEW));
    }
  };
