import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { getAuthEpoch } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { USER_URL } from '@/api/endpoints';
import type { AppThunk } from '@/store/state';
import { askProfile, readProfile } from './readProfile';
import { sendFor } from './signOut/accountRequests';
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
 * already holds the earlier changes. Without a profile, as after a switch of accounts, it is dropped; any other change is
 * made all the same.
 */
export const changeProfile =
  (change: ProfileChange | Describe): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    let body: ProfileChange = {};
    const findOwner = () => findAccount(getState().user.accounts, userId);
    const userId = getAuthEpoch(getState);
    const owner = findOwner();
    return carryOut({
      subjects: [`profile: ${getSubject(change)}`],
      send: async () => {
        const { data: before } = getState().user;
        if (typeof change !== 'function') body = change;
        else if (before) body = change(before);
        else return notSent();
        return dispatch(userApi.endpoints.updateProfile.initiate(body, { track: false }));
      },
      sendAfterSwitch: async () => {
        const present = findOwner();
        if (typeof change === 'function' || !present || !isSameSession(owner, present)) return;
        await sendFor(present, { url: USER_URL.PATCH_PROFILE, method: 'PATCH', body: change });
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
