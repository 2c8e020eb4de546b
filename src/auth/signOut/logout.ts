import { guardAccount } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { clearSyncedDeviceRegistration } from '@/accounts/pushRegistration';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import type { DeviceAccount } from '@/accounts/types';
import { analytics } from '@/analytics';
import { createListeners } from '@/platform/listeners';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppThunk } from '@/store/state';
import { userApi } from '../userApi';
import { setAccountPushRegistration } from './accountRequests';
import { logoutInactiveAccount, prepareLogout } from './deviceLogout';
import { endSession, isReplaced, trackLogout } from './tellLogout';
import type { ConfirmLoss } from './unfinishedWork';

const end = createListeners('[Logout] Something went on after the session:');

/** For connections that belong to the session, such as the mail socket, and have to close before it ends. */
export const beforeSessionEnds = end.listen;

export const announceSessionEnd = end.announce;

/** The next sign-in registers the device for push messages again, also for the same account. */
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
 * Logs out the account on screen: tells the service, then removes the account from the device. Unsaved letters stay on
 * the device for the account's return, unless `confirmLoss` is given and the user agrees to lose them. A second call
 * waits for the first.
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

/** Ends the session of the account on screen at the service. */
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
    if (!account && accounts.length > 0) {
      // This window has no account, but is locked with the PIN of those that other windows have signed in.
      for (const { userId } of accounts) await dispatch(logoutInactiveAccount(userId, confirmLoss));
      return;
    }
    if (!(await prepareLogout(activeUserId ?? '', confirmLoss))) return;
    const isSilent = account && (await withTimeLimit(setAccountPushRegistration(account, false)));
    forgetRegistration();
    // After an account switch this request would end the other account's session. Another window may have signed in to
    // this account again: that session stays.
    if (guard.isCurrent() && !(account && isReplaced(account, getState()))) {
      announceSessionEnd();
      // Push messages have to be off before the session ends. Without a session they could never be turned off.
      const isEndedLater = account?.userId && !isSilent;
      await expectSessionEnd(activeUserId ?? '', () =>
        withTimeLimit(isEndedLater ? endSession(account, { getState }) : dispatch(endOwnSession())),
      );
    }
    analytics.logLogout();

    const { user } = getState();
    const userId = guard.isCurrent() ? user.activeUserId : activeUserId;
    // While the service was being told, the account may have left the device or signed in again.
    if (!isSameSession(account, findAccount(user.accounts, userId))) return;
    if (!guard.isCurrent()) await dispatch(logoutInactiveAccount(userId ?? ''));
    else if (userId) applyLocalLogout(dispatch, [userId], { getState });
    else clearLocalSessionData(dispatch);
  };
}
