import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import type { AliasRecord } from '../types';
import { aliasApi } from './aliasApi';

/** The main address is always among them: an empty list has not been read yet. */
export const areAddressesKnown = (addresses: readonly AliasRecord[]): boolean => addresses.length > 0;

/** The account's addresses as soon as they are known; null when the service doesn't tell them, or the account has left. */
export const awaitAddresses =
  (): AppThunk<Promise<readonly AliasRecord[] | null>> => async (dispatch, getState) => {
    const { data } = getState().alias;
    if (areAddressesKnown(data)) return data;
    const guard = guardAccount(getState);
    const answer = await dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));
    return answer.isSuccess && guard.isCurrent() ? answer.data.results : null;
  };
