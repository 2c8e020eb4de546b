import { guardAccount } from '@/accounts/accountGuard';
import { findAccount } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import { adoptAccount, handleSessionExpired, handleUnnamedSessionExpired } from '@/accounts/resets';
import { getSessionRenewals, refreshAuthSession } from '@/api/session';
import type { StoreAccess } from '@/app/storeState';
import { type AuthCredentials, getAuthCredentials, renewCredentials } from './authHeaders';

/** The account that began a request. Whatever comes of the request concerns that account alone. */
export interface RequestOwner {
  isActive: () => boolean;
  /** As they are now: a renewed session no longer carries the token of an older version. */
  getCredentials: () => AuthCredentials;
  /** Follows the account that an answer names, when a session has only now learned whose it is. */
  followAnswer: (response: Response | undefined) => void;
  /** After a 401: true when the session is valid again and the request may be sent once more. */
  recoverSession: () => Promise<boolean>;
}

export function captureRequestOwner(store: StoreAccess): RequestOwner {
  const { dispatch, getState } = store;
  let guard = guardAccount(getState);
  let credentials = getAuthCredentials(getState());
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
      const userId = response?.headers.get('x-user-id');
      const { accounts, activeUserId } = getState().user;
      // Cookies may outlive a logout that never reached the service: nobody is signed in by an answer.
      const isSignedIn = findAccount(accounts, activeUserId) !== undefined;
      if (userId && userId !== activeUserId && isSignedIn && guard.isCurrent()) adoptAccount(store, userId);
    },

    recoverSession: async () => {
      if (!guard.isCurrent()) return false;
      guard = guardAccount(getState);
      const userId = getState().user.activeUserId;
      if (!userId) {
        handleUnnamedSessionExpired(store);
        return false;
      }
      // Requests that were under way together meet their 401 one after the other: the first has it renewed for all.
      if (getSessionRenewals(userId) === renewals) {
        const isRenewed = await refreshAuthSession(userId).catch(() => null);
        if (isRenewed === null) return false;
        if (!isRenewed) {
          if (findAccount(getState().user.accounts, userId)) handleSessionExpired(dispatch, userId, getState);
          return false;
        }
      }
      dispatch(userActions.dropAccountBearer(userId));
      return guard.isCurrent();
    },
  };
}
