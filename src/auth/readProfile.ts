import { guardAccount } from '@/accounts/accountGuard';
import type { UserProfile } from '@/accounts/types';
import { ANEW, askAfterChange } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import { userApi } from './userApi';

/**
 * The profile as the service has it now, and null when no answer came. Whoever wants to know what became of a change goes by
 * this: the store keeps some values of the device's own.
 */
export const askProfile = (): AppThunk<Promise<UserProfile | null>> => async (dispatch, getState) => {
  const read = () => dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW));
  const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
  return isSuccess ? data : null;
};

/** Shows what a change of the profile did. False when no answer came. */
export const readProfile = (): AppThunk<Promise<boolean>> => async (dispatch) =>
  (await dispatch(askProfile())) !== null;
