import type { AccountGuard } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import { ANEW } from '@/api/anew';
import { type ChangeEnd, carryOut, notSent, waitForEnd } from '@/api/changes';
import { refreshAuthSession } from '@/api/session';
import type { ApiError } from '@/api/types';
import { setAccountPushRegistration } from '@/auth/signOut/accountRequests';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { dropDeviceWork, finishWork } from '@/auth/signOut/unfinishedWork';
import { userApi } from '@/auth/userApi';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';

/** Whether the session on screen is alive; null when the service can't be asked. */
const isSessionAlive = (): AppThunk<Promise<boolean | null>> => async (dispatch, getState) => {
  const { activeUserId } = getState().user;
  const { isSuccess, error } = await dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW));
  if (isSuccess) return true;
  if ((error as ApiError).status !== 401 || !activeUserId) return null;
  return refreshAuthSession(activeUserId).catch(() => null);
};

/**
 * Deletes the account that the guard was taken for, and no other: the request names none, it goes for the one on screen. The
 * session ends with the account: one that was alive right before the request, and is refused behind it, tells that it has gone.
 */
export const deleteAccount =
  (asked: AccountGuard): AppThunk<Promise<ChangeEnd>> =>
  async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    if (!account || !asked.isCurrent()) return { kind: 'left' };
    /** It may have learned its id meanwhile, or have left by itself. */
    const findPresentId = (): string | null | undefined => {
      const { user } = getState();
      const userId = asked.isCurrent() ? user.activeUserId : activeUserId;
      return isSameSession(account, findAccount(user.accounts, userId)) ? userId : undefined;
    };
    const leave = async () => {
      if (activeUserId) await dropDeviceWork(activeUserId);
      const userId = findPresentId();
      if (userId === undefined) return;
      if (asked.isCurrent()) announceSessionEnd();
      if (userId) applyLocalLogout(dispatch, [userId], { getState });
      else clearLocalSessionData(dispatch);
    };

    let silencing: Promise<unknown> = Promise.resolve();
    const deletion = carryOut({
      subjects: ['account'],
      guard: asked,
      send: async () => {
        await finishWork();
        silencing = setAccountPushRegistration(account, false);
        await waitPatiently(silencing);
        // What can't be undone isn't sent where nobody could tell what became of it.
        const isAlive = asked.isCurrent() && (await waitPatiently(dispatch(isSessionAlive())));
        if (!isAlive || !asked.isCurrent()) return notSent();
        // From here on a refusal of the session is no news.
        if (activeUserId) void expectSessionEnd(activeUserId, () => known);
        const answer = await dispatch(userApi.endpoints.deleteProdile.initiate(undefined, { track: false }));
        if (!answer.error && !asked.isCurrent()) await leave();
        return answer;
      },
      holds: async () => {
        const isAlive = await dispatch(isSessionAlive());
        return isAlive === null ? null : !isAlive;
      },
      whenRepeated: [401],
      whenDone: leave,
    });

    const known = deletion.then(waitForEnd);
    void known.then(({ kind }) => {
      // Sent at once, "on" could arrive before a slow "off" and be undone by it.
      const isStaying = kind !== 'done' && findPresentId() !== undefined;
      if (isStaying) void silencing.then(() => setAccountPushRegistration(account, true));
    });
    return deletion;
  };
