import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { inTurn } from '@/accounts/inTurn';
import type { UserProfile } from '@/accounts/types';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { readProfile } from '@/auth/readProfile';
import { type ProfileChange, userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

/** "left": another account is on screen now, and none of it is its business. */
export type ChangeOutcome = 'saved' | 'failed' | 'left';

type Describe = (profile: UserProfile) => ProfileChange;

/** What the pages send together with the name has to wait for a new name, and the other way round. */
const getSubject = (change: ProfileChange | Describe): string =>
  typeof change === 'function' || 'name' in change ? 'name' : Object.keys(change).join();

/**
 * Sends a change of the profile and then reads the profile. Changes of the same fields travel one after another, so that
 * the last one made is the one that holds. A function is asked when its turn has come: the profile then has what was
 * changed before. When the answer was lost, the profile tells whether the change arrived.
 */
export const changeProfile =
  (change: ProfileChange | Describe): AppThunk<Promise<ChangeOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const send = async (): Promise<ChangeOutcome> => {
      const { data: before } = getState().user;
      if (!before) return 'left';
      const body = typeof change === 'function' ? change(before) : change;
      const { error } = await dispatch(userApi.endpoints.updateProfile.initiate(body, { track: false }));
      if (!guard.isCurrent()) return 'left';
      if (error) {
        const isRead = isOutage(error as Partial<ApiError>) && (await dispatch(readProfile()));
        if (!guard.isCurrent()) return 'left';
        return isRead && holds(getState().user.data, body) ? 'saved' : 'failed';
      }
      const { data: profile } = getState().user;
      if (profile) dispatch(userActions.setData({ ...profile, ...body }));
      return 'saved';
    };
    const outcome = (await inTurn(`profile ${getSubject(change)}`, guard, send)) ?? 'left';
    if (outcome === 'saved') await dispatch(readProfile());
    return outcome;
  };

const holds = (profile: object | null, change: object): boolean =>
  profile !== null && Object.entries(change).every(([name, value]) => Reflect.get(profile, name) === value);
