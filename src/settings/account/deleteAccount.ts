import type { AccountGuard } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { readProfile } from '@/auth/readProfile';
import { setAccountPushRegistration } from '@/auth/signOut/accountRequests';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { dropDeviceWork, finishWork } from '@/auth/signOut/unfinishedWork';
import { userApi } from '@/auth/userApi';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';

/**
 * Deletes the account that the guard was taken for, and no other: the request names none, it goes for the one on screen.
 * False when the account still exists.
 */
export const deleteAccount =
  (asked: AccountGuard): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    if (!account || !asked.isCurrent()) return false;
    /** It may have learned its id meanwhile, or have left by itself. */
    const findPresentId = (): string | null | undefined => {
      const { user } = getState();
      const userId = asked.isCurrent() ? user.activeUserId : activeUserId;
      return isSameSession(account, findAccount(user.accounts, userId)) ? userId : undefined;
    };

    await finishWork();
    const silencing = setAccountPushRegistration(account, false);
    await waitPatiently(silencing);

    const request = asked.isCurrent()
      ? await dispatch(userApi.endpoints.deleteProdile.initiate(undefined, { track: false }))
      : null;
    let isDeleted = request !== null && !request.error;
    if (request?.error && isOutage(request.error as Partial<ApiError>) && asked.isCurrent()) {
      // The answer was lost. An account that is gone has no session to renew, and leaves the device when it asks.
      await dispatch(readProfile());
      isDeleted = findPresentId() === undefined;
    }

    const userId = findPresentId();
    if (!isDeleted) {
      // Sent at once, "on" could arrive before a slow "off" and be undone by it.
      if (userId !== undefined) void silencing.then(() => setAccountPushRegistration(account, true));
      return false;
    }
    if (activeUserId) await dropDeviceWork(activeUserId);
    if (userId === undefined) return true;
    if (asked.isCurrent()) announceSessionEnd();
    if (userId) applyLocalLogout(dispatch, [userId], { getState });
    else clearLocalSessionData(dispatch);
    return true;
  };
