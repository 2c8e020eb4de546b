import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import { userApi } from './userApi';

/** Shows what a change of the profile did. False when no answer came. */
export const readProfile = (): AppThunk<Promise<boolean>> => async (dispatch, getState) => {
  const read = () => dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW));
  const { isSuccess } = await askAfterChange(guardAccount(getState), read);
  return isSuccess;
};
