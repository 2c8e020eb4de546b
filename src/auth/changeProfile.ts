import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { guardAccount } from '@/accounts/accountGuard';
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
 * Sends a change of the profile, then loads the profile. A function gets the newest profile just before sending: what it
 * takes over from there must not undo the change of another device. Without a profile, as after a switch of accounts, it
 * is dropped; any other change is made all the same.
 */
export const changeProfile =
  (change: ProfileChange | Describe): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    let body: ProfileChange = {};
    const guard = guardAccount(getState);
    const { accounts, activeUserId } = getState().user;
    const owner = findAccount(accounts, activeUserId);
    return carryOut({
      subjects: [`profile: ${getSubject(change)}`],
      guard,
      send: async () => {
        if (typeof change === 'function') {
          const isRead = await dispatch(askProfile());
          const { data: newest } = getState().user;
          if (!isRead || !newest || !guard.isCurrent()) return notSent();
          body = change(newest);
        } else {
          body = change;
        }
        return dispatch(userApi.endpoints.updateProfile.initiate(body, { track: false }));
      },
      sendAfterSwitch: async () => {
        const present = findAccount(getState().user.accounts, activeUserId);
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
