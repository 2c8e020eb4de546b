import { findAccount, isSameSession } from '@/accounts/accountList';
import type { DeviceAccount } from '@/accounts/types';
import { AUTH_URL } from '@/api/endpoints';
import { renewSession } from '@/api/session';
import type { AppThunk, StoreAccess, StoreState } from '@/store/state';
import { sendFor, setAccountPushRegistration } from './accountRequests';
import { noteLogout, readUntoldLogouts } from './untoldLogouts';

interface Telling {
  userId: string;
  abandon: () => void;
}

/** One account can have several, if it signed in and out again. */
const underWay = new Set<Telling>();

/**
 * Cancels the requests that report earlier logouts of an account that has signed in again: a late answer would delete
 * the new session's cookie. The service has already ended this device's former session.
 */
export function cancelLogouts(userId: string): void {
  for (const telling of underWay) {
    if (telling.userId !== userId) continue;
    underWay.delete(telling);
    telling.abandon();
  }
}

/** The same in the window where the user signs in. Otherwise the next start would finish the earlier logout. */
export function abandonLogouts(userId: string): void {
  cancelLogouts(userId);
  noteLogout(userId, true);
}

/** Keeps the logout in storage until the service has heard of it, in case the application is killed before. */
export async function trackLogout(
  userId: string,
  telling: PromiseLike<boolean>,
  abandon: () => void,
): Promise<void> {
  noteLogout(userId, false);
  const entry = { userId, abandon };
  underWay.add(entry);
  const isTold = await telling;
  if (underWay.delete(entry)) noteLogout(userId, isTold);
}

/** True if the user has signed in to the account again since. */
export function isReplaced(account: DeviceAccount, { user }: Pick<StoreState, 'user'>): boolean {
  const present = findAccount(user.accounts, account.userId);
  return present !== undefined && !isSameSession(account, present);
}

/** Ends the account's session at the service, unless the user signs in again meanwhile. */
export function endSession(
  account: DeviceAccount,
  { getState }: Pick<StoreAccess, 'getState'>,
): Promise<void> {
  const exchange = new AbortController();
  const { signal } = exchange;

  const tell = async (): Promise<boolean> => {
    // The cookie may have expired while the account was in the background.
    const isRenewed = await renewSession(account.userId, signal).catch(() => null);
    // If the service refuses to renew it, only an account with its own token can still send requests.
    if (isRenewed === false && !account.accessToken) return true;
    // The user has signed in again. The new session stays.
    if (isReplaced(account, getState())) return true;
    if (signal.aborted) return false;
    const isSilent = await setAccountPushRegistration(account, false, signal);
    if (isReplaced(account, getState())) return true;
    // The session has to last until push messages are off. Without it they could never be turned off.
    if (signal.aborted || !isSilent) return false;
    const request = { url: AUTH_URL.POST_LOGOUT, method: 'POST', body: { sessions: [] } };
    return (await sendFor(account, request, signal)) === undefined;
  };
  return trackLogout(account.userId, tell(), () => exchange.abort());
}

/** Ends a session that the service keeps for an account that isn't on this device. */
export function endStraySession(userId: string, { getState }: Pick<StoreAccess, 'getState'>): void {
  if (findAccount(getState().user.accounts, userId)) return;
  void endSession({ userId, isEnterpriseUser: false, addedAt: 0 }, { getState });
}

/** Tells the service of logouts that it hasn't heard of yet. If the account has signed in again, that isn't needed. */
export function tellUntoldLogouts(): AppThunk<void> {
  return (_dispatch, getState) => {
    const beingTold = new Set([...underWay].map(({ userId }) => userId));
    for (const userId of readUntoldLogouts()) {
      if (beingTold.has(userId)) continue;
      if (findAccount(getState().user.accounts, userId)) noteLogout(userId, true);
      else endStraySession(userId, { getState });
    }
  };
}
