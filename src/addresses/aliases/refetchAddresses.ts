import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import type { AliasRecord } from '../types';
import { aliasApi } from './aliasApi';

/** The addresses as the service has them now, and null when no answer came. */
export const askAddresses =
  (): AppThunk<Promise<readonly AliasRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.results : null;
  };

/** Shows what a change did. The change stands whatever becomes of the new list: false when none came. */
export const refetchAddresses =
  ({ countsHidden = false } = {}): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const addresses = await dispatch(askAddresses());
    if (countsHidden && guard.isCurrent()) {
      await askAfterChange(guard, () =>
        dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ANEW)),
      );
    }
    return addresses !== null;
  };
