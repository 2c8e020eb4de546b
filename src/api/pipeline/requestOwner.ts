import { getAuthEpoch, guardAccount } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import { AUTH_RESPONSE_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { adoptAccount, handleSessionExpired, handleUnnamedSessionExpired } from '@/accounts/resets';
import type { StoreAccess } from '@/store/state';
import { getSessionRenewals, refreshAuthSession } from '../session';
import { type AuthCredentials, getAuthCredentials, renewCredentials } from './authHeaders';

/** The account that started a request. Its answer and its failures concern only that account. */
interface RequestOwner {
  isActive: () => boolean;
  /** The current credentials. After a renewal, the token of an older version is gone. */
  getCredentials: () => AuthCredentials;
  /**
   * Takes the session's id from the answer if it has none yet. Returns false if the answer belongs to another account.
   */
  followAnswer: (response: Response | undefined) => boolean;
  /**
   * Call this after a 401. Resolves to true if the session has been renewed and the request can be sent again. This
   * works after a switch of accounts too, so that the user's last action still happens.
   */
  recoverSession: () => Promise<boolean>;
}

/** Returns the active account, or the one that started the request's flow. */
export function captureRequestOwner(store: StoreAccess, begunBy?: string): RequestOwner {
  const { dispatch, getState } = store;
  const guard = guardAccount(getState, begunBy);
  const session = findAccount(getState().user.accounts, begunBy ?? getAuthEpoch(getState));
  let credentials = { ...getAuthCredentials(getState()), ...(begunBy && { activeUserId: begunBy }) };
  let renewals = 0;

  const getCredentials = () => {
    credentials = guard.isCurrent()
      ? getAuthCredentials(getState())
      : renewCredentials(credentials, getState());
    renewals = getSessionRenewals(credentials.activeUserId);
    return credentials;
  };

  return {
    isActive: () => guard.isCurrent(),
    getCredentials,

    followAnswer: (response) => {
      const userId = response?.headers.get(AUTH_RESPONSE_HEADER_ACTIVE_USER_ID);
      if (!userId) return true;
      if (credentials.activeUserId !== null) return userId === credentials.activeUserId;
      return !guard.isCurrent() || adoptAccount(store, userId);
    },

    recoverSession: async () => {
      const { activeUserId } = getState().user;
      const userId = guard.isCurrent() ? activeUserId : credentials.activeUserId;
      if (!userId) {
        if (guard.isCurrent()) handleUnnamedSessionExpired(store);
        return false;
      }
      const isPresent = () => isSameSession(session, findAccount(getState().user.accounts, userId));
      if (!isPresent()) return false;
      // Several running requests may each get a 401. The first one renews the session for all.
      const isRenewed =
        getSessionRenewals(userId) !== renewals || (await refreshAuthSession(userId).catch(() => null));
      // The 401 concerned the old session. The user may have signed in again since.
      if (isRenewed === null || !isPresent()) return false;
      if (isRenewed) dispatch(userActions.dropAccountBearer(userId));
      else handleSessionExpired(dispatch, userId, getState);
      return isRenewed;
    },
  };
}
