import { findAccount } from '@/accounts/accountList';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import {
  dropResetAccount,
  logoutInactiveAccount,
  type ResetAccountOutcome,
  waitPatiently,
} from '@/auth/signOut/deviceLogout';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { endSession } from '@/auth/signOut/tellLogout';
import type { AppThunk } from '@/store/state';

/** The service may be slow or gone: then the accounts leave the device all the same. */
export const REMOTE_TEARDOWN_TIMEOUT_MS = 6000;

/** A session that has not learned its id stands in no list. */
const forgetUnnamedSession = (): AppThunk<boolean> => (dispatch, getState) => {
  if (!userSelectors.isAuthenticated(getState())) return false;
  announceSessionEnd();
  clearLocalSessionData(dispatch);
  return true;
};

/** Takes the account of a deleted organisation's owner off the device. */
export const signOutDeletedAccount =
  (userId: string): AppThunk<ResetAccountOutcome> =>
  (dispatch, getState) => {
    if (getState().user.activeUserId === userId) announceSessionEnd();
    const outcome = dispatch(dropResetAccount({ userId, username: '' }));
    const mayBeUnnamed = outcome === 'not-on-device' && !getState().user.activeUserId;
    return mayBeUnnamed && dispatch(forgetUnnamedSession()) ? 'signed-out' : outcome;
  };

/** After everything was destroyed nobody stays signed in here. Never fails. */
export const signOutAllAccountsAfterDestroy =
  (ownerUserId: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (getState().user.activeUserId === ownerUserId) announceSessionEnd();
    const others = getState().user.accounts.filter(({ userId }) => userId && userId !== ownerUserId);
    const leaving = others.map(({ userId }) => dispatch(logoutInactiveAccount(userId)));
    await waitPatiently(Promise.allSettled(leaving), REMOTE_TEARDOWN_TIMEOUT_MS);

    // The account on screen is left alone by that: it may be another one by now.
    const { accounts, activeUserId } = getState().user;
    const present = activeUserId === ownerUserId ? undefined : findAccount(accounts, activeUserId);
    if (present) {
      const telling = Promise.allSettled([endSession(present, { getState })]);
      await waitPatiently(telling, REMOTE_TEARDOWN_TIMEOUT_MS);
    }

    announceSessionEnd();
    const remaining = getState().user.accounts.flatMap(({ userId }) => userId || []);
    if (remaining.length > 0) applyLocalLogout(dispatch, remaining, { getState });
    dispatch(forgetUnnamedSession());
  };
