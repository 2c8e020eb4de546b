import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { askProfile, readProfile } from './readProfile';
import { type ProfileChange, userApi } from './userApi';

type Describe = (profile: UserProfile) => ProfileChange;

/**
 * Changes that include the name, or are given as a function, wait for each other. Others wait only for changes of the
 * same fields.
 */
const getSubject = (change: ProfileChange | Describe): string =>
  typeof change === 'function' || 'name' in change ? 'name' : Object.keys(change).join();

/**
 * Sends a change of the profile, then loads the profile. A function is called just before sending, when the profile
 * already holds the earlier changes.
 */
export const changeProfile =
  (change: ProfileChange | Describe): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    let body: ProfileChange = {};
    return carryOut({
      subjects: [`profile: ${getSubject(change)}`],
      send: async () => {
        const { data: before } = getState().user;
        if (!before) return notSent();
        body = typeof change === 'function' ? change(before) : change;
        return dispatch(userApi.endpoints.updateProfile.initiate(body, { track: false }));
      },
      holds: async () => {
        const profile = await dispatch(askProfile());
        return profile && has(profile, body);
      },
      whenDone: (answer) => {
        if (answer === undefined) return;
        const { data: profile } = getState().user;
        if (profile && !has(profile, body)) dispatch(userActions.setData({ ...profile, ...body }));
        return dispatch(readProfile());
      },
    });
  };

const has = (profile: UserProfile, change: ProfileChange): boolean =>
  copyWithStructuralSharing(profile, { ...profile, ...change }) === profile;
