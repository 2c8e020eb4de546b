import { guardAccount } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { clearSyncedDeviceRegistration } from '@/accounts/pushRegistration';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import type { DeviceAccount } from '@/accounts/types';
import { analytics } from '@/analytics';
import { createOccasion } from '@/platform/occasion';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';
import { userApi } from '../userApi';
import { setAccountPushRegistration } from './accountRequests';
import { logoutInactiveAccount, prepareLogout } from './deviceLogout';
import { endSession, trackLogout } from './tellLogout';
import type { ConfirmLoss } from './unfinishedWork';

const end = createOccasion('[Logout] Something went on after the session:');

/** For what goes on in the session's name while it lasts, such as the mail socket. */
export const beforeSessionEnds = end.listen;

export const announceSessionEnd = end.announce;

/** Whoever signs in next registers anew, also when it is the same account. */
function forgetRegistration(): void {
  try {
    clearSyncedDeviceRegistration();
  } catch (error) {
    console.warn('[Logout] The push registration could not be forgotten:', error);
  }
}

interface Leaving {
  account: DeviceAccount | undefined;
  done: Promise<void>;
}

let leaving: Leaving | undefined;

/**
 * The user's own logout of the account on screen: the service hears of it, then the account leaves the device. Whatever
 * could not be saved before waits there for the account's return, or is given up if `confirmLoss` is there to ask. Whoever
 * asks a second time waits for the first.
 */
export function logoutActiveAccount(confirmLoss?: ConfirmLoss): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    if (leaving && isSameSession(leaving.account, account)) return leaving.done;
    const begun: Leaving = {
      account,
      done: dispatch(leave(confirmLoss)).finally(() => {
        if (leaving === begun) leaving = undefined;
      }),
    };
    leaving = begun;
    return begun.done;
  };
}

/** Of the account on screen. */
function endOwnSession(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { activeUserId } = getState().user;
    const request = dispatch(userApi.endpoints.logout.initiate([], { track: false }));
    const telling = request.then(({ error }) => error === undefined);
    await (activeUserId ? trackLogout(activeUserId, telling, request.abort) : telling);
  };
}

function leave(confirmLoss: ConfirmLoss | undefined): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    if (!(await prepareLogout(activeUserId ?? '', confirmLoss))) return;
    const isSilent = account && (await waitPatiently(setAccountPushRegistration(account, false)));
    forgetRegistration();
    // Once the user has switched, this request would end the other account's session.
    if (guard.isCurrent()) {
      announceSessionEnd();
      // The session goes last: without it the account's messages would come to this device for ever.
      const isEndedLater = account?.userId && !isSilent;
      await waitPatiently(isEndedLater ? endSession(account, { getState }) : dispatch(endOwnSession()));
    }
    analytics.logLogout();

    const { user } = getState();
    const userId = guard.isCurrent() ? user.activeUserId : activeUserId;
    // Gone by itself, or signed in anew while the service was being told.
    if (!isSameSession(account, findAccount(user.accounts, userId))) return;
    if (!guard.isCurrent()) await dispatch(logoutInactiveAccount(userId ?? ''));
    else if (userId) applyLocalLogout(dispatch, [userId], { getState });
    else clearLocalSessionData(dispatch);
  };
}
