import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import { aliasApi } from './aliasApi';

/** Shows what a change did. The change stands whatever becomes of the new list: false when none came. */
export const refetchAddresses =
  ({ countsHidden = false } = {}): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const read = () => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));
    const { isSuccess } = await askAfterChange(guard, read);
    if (countsHidden && guard.isCurrent()) {
      await askAfterChange(guard, () =>
        dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ANEW)),
      );
    }
    return isSuccess;
  };
