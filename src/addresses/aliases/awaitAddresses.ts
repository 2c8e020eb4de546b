import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE } from '@/api/freshAnswers';
import type { AppThunk } from '@/store/state';
import type { AliasRecord } from '../types';
import { aliasApi } from './aliasApi';

/** Every account has a main address: an empty list means that the addresses have not been read yet. */
export const areAddressesKnown = (addresses: readonly AliasRecord[]): boolean => addresses.length > 0;

/**
 * The account's addresses, read from the service if need be. Null if that fails or another account becomes active
 * meanwhile.
 */
export const awaitAddresses =
  (): AppThunk<Promise<readonly AliasRecord[] | null>> => async (dispatch, getState) => {
    const { data } = getState().alias;
    if (areAddressesKnown(data)) return data;
    const guard = guardAccount(getState);
    const answer = await dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
    return answer.isSuccess && guard.isCurrent() ? answer.data.results : null;
  };
