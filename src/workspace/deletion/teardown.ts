import { clearLocalSessionData } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { dropResetAccount, type ResetAccountOutcome } from '@/auth/signOut/deviceLogout';
import { announceSessionEnd } from '@/auth/signOut/logout';
import { endSession } from '@/auth/signOut/tellLogout';
import { finishWork } from '@/auth/signOut/unfinishedWork';
import { waitPatiently } from '@/platform/patience';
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

/**
 * After everything was destroyed nobody stays signed in here. They all leave in one step, with the files and pictures of
 * their mail, so that an application that is ended now keeps nobody. What the service has not heard by then it hears at the
 * next start. Never fails.
 */
export const signOutAllAccountsAfterDestroy =
  (ownerUserId: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    await waitPatiently(finishWork(), REMOTE_TEARDOWN_TIMEOUT_MS);
    announceSessionEnd();
    // The owner's session ended with the organisation.
    const others = getState().user.accounts.filter(({ userId }) => userId !== '' && userId !== ownerUserId);
    clearLocalSessionData(dispatch);
    for (const account of others) void endSession(account, { getState });
  };
