import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { ANEW } from '@/api/anew';
import { type ProfileChange, userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

/** "left": another account is on screen now, and none of it is its business. */
export type ChangeOutcome = 'saved' | 'failed' | 'left';

let last: { guard: AccountGuard; sending: Promise<unknown> } | undefined;

/**
 * Sends a change of the profile and then reads the profile. Changes travel one after another, so that the last one made
 * is the one that holds. `describe` is asked when its turn has come: the profile then has what was changed before.
 */
export const changeProfile =
  (describe: (profile: UserProfile) => ProfileChange): AppThunk<Promise<ChangeOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const send = async (): Promise<ChangeOutcome> => {
      const profile = getState().user.data;
      if (!guard.isCurrent() || !profile) return 'left';
      const change = describe(profile);
      const { error } = await dispatch(userApi.endpoints.updateProfile.initiate(change, { track: false }));
      if (!guard.isCurrent()) return 'left';
      if (error) return 'failed';
      const { data } = getState().user;
      if (data) dispatch(userActions.setData({ ...data, ...change }));
      return 'saved';
    };
    const before = last?.guard.isCurrent() ? last.sending : undefined;
    const sending = before ? before.then(send) : send();
    last = { guard, sending };
    const outcome = await sending;
    if (last?.sending === sending) last = undefined;
    if (outcome === 'saved') await dispatch(readProfile());
    return outcome;
  };

/** Asks for the profile as it is from now on: an answer that is under way may be older. False when none came. */
export const readProfile = (): AppThunk<Promise<boolean>> => async (dispatch, getState) => {
  const guard = guardAccount(getState);
  const begin = Date.now();
  const read = () => dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW));
  let answer = await read();
  if ((answer.startedTimeStamp ?? begin) < begin && guard.isCurrent()) answer = await read();
  return answer.isSuccess;
};
