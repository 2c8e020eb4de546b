import { guardAccount } from '@/accounts/accountGuard';
import type { UserProfile } from '@/accounts/types';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { AppThunk } from '@/store/state';
import { userApi } from './userApi';

/**
 * Loads the profile from the service; null when no answer came. Use this to find out whether a change was made: the
 * store may keep some values of this device instead.
 */
export const askProfile = (): AppThunk<Promise<UserProfile | null>> => async (dispatch, getState) => {
  const read = () => dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
  return isSuccess ? data : null;
};

/** Loads the profile into the store after a change. False when no answer came. */
export const readProfile = (): AppThunk<Promise<boolean>> => async (dispatch) =>
  (await dispatch(askProfile())) !== null;
