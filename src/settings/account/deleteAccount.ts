import type { AccountGuard } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { applyLocalLogout, clearLocalSessionData } from '@/accounts/resets';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import { type ChangeEnd, carryOut, notSent, waitForEnd } from '@/api/changes';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { refreshAuthSession } from '@/api/session';
import type { ApiError } from '@/api/types';
import { setAccountPushRegistration } from '@/auth/signOut/accountRequests';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { dropDeviceWork, finishWork } from '@/auth/signOut/unfinishedWork';
import { userApi } from '@/auth/userApi';
import { REQUEST_TIMEOUT_MS } from '@/platform/exchange';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppThunk } from '@/store/state';

/** Whether the active account's session is alive; null if the service doesn't answer. */
const isSessionAlive = (): AppThunk<Promise<boolean | null>> => async (dispatch, getState) => {
  const { activeUserId } = getState().user;
  const { isSuccess, error } = await dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  if (isSuccess) return true;
  if ((error as ApiError).status !== 401 || !activeUserId) return null;
  return refreshAuthSession(activeUserId).catch(() => null);
};

/**
 * Deletes the account that `asked` guards. The request names no account but deletes the one whose session sends it, so
 * nothing is sent once another account is active. After a lost answer the session tells: if it was alive right before
 * the request and is refused afterwards, the account is gone.
 */
export const deleteAccount =
  (asked: AccountGuard): AppThunk<Promise<ChangeEnd>> =>
  async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, activeUserId);
    if (!account || !asked.isCurrent()) return { kind: 'left' };
    /** The account's id may have been loaded meanwhile, or the account may have been signed out (undefined). */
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
        await withTimeLimit(silencing);
        // A deletion can't be undone. It is sent only if the session is alive: otherwise a lost answer couldn't be made
        // up for.
        const isAlive =
          asked.isCurrent() && (await withTimeLimit(dispatch(isSessionAlive()), REQUEST_TIMEOUT_MS));
        if (!isAlive || !asked.isCurrent()) return notSent();
        // From here on, a refused session must not sign the account out as an expired one.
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
      // Push messages are switched on again after a failed deletion, but only when the request to switch them off has
      // ended: the two could arrive in the wrong order.
      const isStaying = kind !== 'done' && findPresentId() !== undefined;
      if (isStaying) void silencing.then(() => setAccountPushRegistration(account, true));
    });
    return deletion;
  };
