import { userApi } from '@/api/layers/userApi';
import { disposeMailboxesSocket } from '@/api/socket';
import { analytics } from '@/app/analytics';
import { clearSyncedDeviceRegistration } from '@/app/push/deviceData';
import type { AppThunk } from '@/app/storeState';
import { guardAccount } from './accountGuard';
import { findAccount, isSameSession } from './accountList';
import { logoutInactiveAccount, setAccountPushRegistration, settleWithin } from './deviceLogout';
import { applyLocalLogout, clearLocalSessionData } from './resets';

const PUSH_TIMEOUT_MS = 3000;

/** What fails on the way out keeps neither the next step nor the account from leaving. */
async function attempt(step: () => unknown): Promise<void> {
  try {
    await step();
  } catch (error) {
    console.warn('[Logout] A step failed:', error);
  }
}

/** The user's own logout of the account on screen: the service hears of it, then the account leaves the device. */
export function logoutActiveAccount(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    await attempt(async () => {
      if (account) await settleWithin(setAccountPushRegistration(account, false), PUSH_TIMEOUT_MS);
      // Whoever signs in next registers anew, also when it is the same account.
      clearSyncedDeviceRegistration();
    });
    if (!guard.isCurrent()) {
      // The user has switched meanwhile; a plain logout request would end the other account's session.
      await dispatch(logoutInactiveAccount(activeUserId ?? ''));
      return;
    }
    await attempt(disposeMailboxesSocket);
    await attempt(() => dispatch(userApi.endpoints.logout.initiate([])));
    analytics.logLogout();

    const { user } = getState();
    const userId = guard.isCurrent() ? user.activeUserId : activeUserId;
    // Gone by itself, or signed in anew while the service was being told.
    if (!isSameSession(account, findAccount(user.accounts, userId))) return;
    if (userId) applyLocalLogout(dispatch, [userId], { getState });
    else if (guard.isCurrent()) clearLocalSessionData(dispatch);
  };
}
