import { findAccount } from '@/accounts/accountList';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { applyLocalLogout } from '@/accounts/resets';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import type { DeviceAccount } from '@/accounts/types';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppThunk } from '@/store/state';
import { setAccountPushRegistration } from './accountRequests';
import { endSession, isReplaced } from './tellLogout';
import { readCutOffLogouts, whileUndecided } from './undecidedLogouts';
import { type ConfirmLoss, finishWork, giveUpDeviceWork } from './unfinishedWork';
import { noteLogout } from './untoldLogouts';

/**
 * Waits for work that must reach the service, such as a letter being sent, and asks before unsaved letters are lost.
 * False if the user decides to stay. If the application is killed from here on, the next start finishes the logout.
 */
export async function prepareLogout(userId: string, confirmLoss: ConfirmLoss | undefined): Promise<boolean> {
  if (userId) noteLogout(userId, false);
  const isLeaving = await whileUndecided(userId, async () => {
    await finishWork();
    return !confirmLoss || (await giveUpDeviceWork(userId, confirmLoss));
  });
  if (!isLeaving) noteLogout(userId, true);
  return isLeaving;
}

/** Signs out an account that isn't on screen. `confirmLoss` asks before unsaved letters are lost. */
export function logoutInactiveAccount(userId: string, confirmLoss?: ConfirmLoss): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, userId);
    if (!userId || !account || userId === activeUserId) return;
    if (!(await prepareLogout(userId, confirmLoss))) return;
    await expectSessionEnd(userId, () => withTimeLimit(endSession(account, { getState })));
    if (!isReplaced(account, getState())) applyLocalLogout(dispatch, [userId], { getState });
  };
}

/**
 * Runs at the start, before an account is shown: finishes the logouts that were cut off when the application was
 * killed.
 */
export function finishLogouts(): AppThunk<void> {
  return (dispatch, getState) => {
    applyLocalLogout(dispatch, readCutOffLogouts(), { getState });
  };
}

/** The account whose password was reset, or whose organisation was deleted. */
export interface ResetAccountRef {
  /** If empty, `username` decides. */
  userId: string;
  /** Normalised by `normalizeLoginInput`. */
  username: string;
}

/** Only personal accounts are found by `username`: members of different organisations may share a name. */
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

/**
 * Turns off the account's push messages while its password changes. Returns a function that turns them on again, in
 * case the change fails.
 */
export function pauseResetAccountPush(ref: ResetAccountRef): AppThunk<Promise<() => void>> {
  return async (_dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (!account) return () => {};
    const pausing = setAccountPushRegistration(account, false);
    await withTimeLimit(pausing);
    // Waits for the "off" request, which could otherwise arrive after "on" and undo it.
    return () => void pausing.then(() => setAccountPushRegistration(account, true));
  };
}

export type ResetAccountOutcome = 'not-on-device' | 'removed' | 'signed-out' | 'switched';

/** Removes the account from the device and ends its session, which would otherwise live on at the service. */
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
