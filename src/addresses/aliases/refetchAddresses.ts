import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { AppThunk } from '@/store/state';
import type { AliasRecord } from '../types';
import { aliasApi } from './aliasApi';

/** Reads the addresses from the service; null if it doesn't answer. */
export const askAddresses =
  (): AppThunk<Promise<readonly AliasRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.results : null;
  };

/** Reads the addresses again after a change. False if that fails; the change itself has still been made. */
export const refetchAddresses =
  ({ countsHidden = false } = {}): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const addresses = await dispatch(askAddresses());
    if (countsHidden && guard.isCurrent()) {
      await askAfterChange(guard, () =>
        dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ASK_SERVICE)),
      );
    }
    return addresses !== null;
  };
