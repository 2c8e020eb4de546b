import { findAccount } from '@/accounts/accountList';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { applyLocalLogout } from '@/accounts/resets';
import type { DeviceAccount } from '@/accounts/types';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';
import { setAccountPushRegistration } from './accountRequests';
import { endSession, isReplaced } from './tellLogout';
import { type ConfirmLoss, finishWork, giveUpDeviceWork } from './unfinishedWork';
import { noteLogout, readUntoldLogouts } from './untoldLogouts';

/**
 * Lets the account finish what must reach the service. False when the user would rather stay than lose something. The next
 * start finishes the logout if the application is killed from here on.
 */
export async function prepareLogout(userId: string, confirmLoss: ConfirmLoss | undefined): Promise<boolean> {
  if (userId) noteLogout(userId, false);
  await finishWork();
  const isLeaving = !confirmLoss || (await giveUpDeviceWork(userId, confirmLoss));
  if (!isLeaving) noteLogout(userId, true);
  return isLeaving;
}

/** Signs out an account that is not on screen. `confirmLoss` asks as it does for the one on screen. */
export function logoutInactiveAccount(userId: string, confirmLoss?: ConfirmLoss): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, userId);
    if (!userId || !account || userId === activeUserId) return;
    if (!(await prepareLogout(userId, confirmLoss))) return;
    await waitPatiently(endSession(account, { getState }));
    if (!isReplaced(account, getState())) applyLocalLogout(dispatch, [userId], { getState });
  };
}

/**
 * For the start, before anything of an account is shown: whoever was logging out when the application was killed has left.
 */
export function finishLogouts(): AppThunk<void> {
  return (dispatch, getState) => {
    applyLocalLogout(dispatch, readUntoldLogouts(), { getState });
  };
}

/** Names the account whose password was reset, or whose organisation was deleted. */
export interface ResetAccountRef {
  /** May be empty; then the login name decides. */
  userId: string;
  /** As `normalizeLoginInput` gives it. */
  username: string;
}

/** By login name only personal accounts are found: a member's name may exist in every organisation. */
export function findResetAccount(
  accounts: readonly DeviceAccount[],
  { userId, username }: ResetAccountRef,
): DeviceAccount | undefined {
  if (userId) return findAccount(accounts, userId);
  if (!username) return undefined;
  return accounts.find(
    (account) =>
      account.userId !== '' &&
      !account.isEnterpriseUser &&
      normalizeLoginInput(account.mainAddress) === username,
  );
}

/** Keeps push messages from the account while its password changes. Gives the way back, for when that fails. */
export function pauseResetAccountPush(ref: ResetAccountRef): AppThunk<Promise<() => void>> {
  return async (_dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (!account) return () => {};
    const pausing = setAccountPushRegistration(account, false);
    await waitPatiently(pausing);
    // Sent at once, "on" could arrive before a slow "off" and be undone by it.
    return () => void pausing.then(() => setAccountPushRegistration(account, true));
  };
}

export type ResetAccountOutcome = 'not-on-device' | 'removed' | 'signed-out' | 'switched';

/** Takes the account off the device. Its session ends as well, or the service's list would bring it back. */
export function dropResetAccount(ref: ResetAccountRef): AppThunk<ResetAccountOutcome> {
  return (dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (!account) return 'not-on-device';
    const result = applyLocalLogout(dispatch, [account.userId], { getState });
    void endSession(account, { getState });
    if (result.loggedOutCompletely) return 'signed-out';
    return result.switchedAccount ? 'switched' : 'removed';
  };
}
