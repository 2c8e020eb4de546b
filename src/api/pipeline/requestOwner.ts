import { getAuthEpoch, guardAccount } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import { AUTH_RESPONSE_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { adoptAccount, handleSessionExpired, handleUnnamedSessionExpired } from '@/accounts/resets';
import { getSessionRenewals, refreshAuthSession } from '@/api/session';
import type { StoreAccess } from '@/store/state';
import { type AuthCredentials, getAuthCredentials, renewCredentials } from './authHeaders';

/** The account that began a request. Whatever comes of the request concerns that account alone. */
export interface RequestOwner {
  isActive: () => boolean;
  /** As they are now: a renewed session no longer carries the token of an older version. */
  getCredentials: () => AuthCredentials;
  /** Learns the session's id where it has none yet. False when the answer is for another account. */
  followAnswer: (response: Response | undefined) => boolean;
  /**
   * After a 401: true when the session is valid again and the request may be sent once more. What the user did right before
   * a switch still happens.
   */
  recoverSession: () => Promise<boolean>;
}

/** The active account, or the one for which the request's flow was begun. */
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
      // Requests that were under way together meet their 401 one after the other: the first has it renewed for all.
      const isRenewed =
        getSessionRenewals(userId) !== renewals || (await refreshAuthSession(userId).catch(() => null));
      // The answer was about the session that asked, not about one that the user began meanwhile.
      if (isRenewed === null || !isPresent()) return false;
      if (isRenewed) dispatch(userActions.dropAccountBearer(userId));
      else handleSessionExpired(dispatch, userId, getState);
      return isRenewed;
    },
  };
}
