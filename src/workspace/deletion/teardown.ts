import { clearLocalSessionData } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { dropResetAccount, type ResetAccountOutcome } from '@/auth/signOut/deviceLogout';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { endSession } from '@/auth/signOut/tellLogout';
import { finishWork } from '@/auth/signOut/unfinishedWork';
import { clearWorkspaceDeletedScreenPending } from '@/navigation/workspaceDeletedNotice';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppThunk } from '@/store/state';

/** After this time the accounts are removed from the device even if the service hasn't answered. */
const REMOTE_TEARDOWN_TIMEOUT_MS = 6000;

/** Clears a session whose user id was never loaded: it is in no list of accounts. */
const forgetUnnamedSession = (): AppThunk<boolean> => (dispatch, getState) => {
  if (!userSelectors.isAuthenticated(getState())) return false;
  announceSessionEnd();
  clearLocalSessionData(dispatch);
  return true;
};

/** Removes the owner's account from the device after the organisation was deleted. */
const signOutDeletedAccount =
  (userId: string): AppThunk<ResetAccountOutcome> =>
  (dispatch, getState) => {
    if (getState().user.activeUserId === userId) announceSessionEnd();
    const outcome = dispatch(dropResetAccount({ userId, username: '' }));
    const mayBeUnnamed = outcome === 'not-on-device' && !getState().user.activeUserId;
    return mayBeUnnamed && dispatch(forgetUnnamedSession()) ? 'signed-out' : outcome;
  };

/**
 * Signs out all accounts of this device, and removes their cached mail, in one step: even if the application is killed
 * right after, none is left. Sessions that the service couldn't be told about are ended at the next start. Never fails.
 */
const signOutAllAccountsAfterDestroy =
  (ownerUserId: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    await withTimeLimit(finishWork(), REMOTE_TEARDOWN_TIMEOUT_MS);
    announceSessionEnd();
    // The service has ended the owner's session itself.
    const others = getState().user.accounts.filter(({ userId }) => userId !== '' && userId !== ownerUserId);
    clearLocalSessionData(dispatch);
    for (const account of others) void endSession(account, { getState });
  };

/**
 * Signs out the accounts that the deletion concerns. Resolves with whether the account on screen was among them.
 */
export const signOutAfterDeletion =
  ({ mode, ownerUserId }: { mode: 'delete' | 'destroy'; ownerUserId: string }): AppThunk<Promise<boolean>> =>
  async (dispatch) => {
    if (mode === 'destroy') await dispatch(signOutAllAccountsAfterDestroy(ownerUserId));
    else if (dispatch(signOutDeletedAccount(ownerUserId)) === 'removed') {
      clearWorkspaceDeletedScreenPending();
      return false;
    }
    return true;
  };
