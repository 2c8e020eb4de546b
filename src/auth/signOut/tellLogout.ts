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

/** Of one account there may be several, when it came back and left again. */
const underWay = new Set<Telling>();

/**
 * For an account that has signed in anew: the late answer to its logout would take the new session's cookie along. The
 * service has ended the device's former session by itself.
 */
export function abandonLogouts(userId: string): void {
  for (const telling of underWay) {
    if (telling.userId !== userId) continue;
    underWay.delete(telling);
    telling.abandon();
  }
  noteLogout(userId, true);
}

/** Until the service has heard of a logout, it stands among the untold ones: the application may be killed before. */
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

/** By a session that the user has begun since. */
export function isReplaced(account: DeviceAccount, { user }: Pick<StoreState, 'user'>): boolean {
  const present = findAccount(user.accounts, account.userId);
  return present !== undefined && !isSameSession(account, present);
}

/** Ends the account's session at the service as well, unless the user signs in anew meanwhile. */
export function endSession(
  account: DeviceAccount,
  { getState }: Pick<StoreAccess, 'getState'>,
): Promise<void> {
  const exchange = new AbortController();
  const { signal } = exchange;

  const tell = async (): Promise<boolean> => {
    // The cookie may have run out while the account was in the background.
    const isRenewed = await renewSession(account.userId, signal).catch(() => null);
    // Refused, only an account with a token of its own can still speak.
    if (isRenewed === false && !account.accessToken) return true;
    // There is nothing left to tell: the session that is there now stays.
    if (isReplaced(account, getState())) return true;
    if (signal.aborted) return false;
    const isSilent = await setAccountPushRegistration(account, false, signal);
    if (isReplaced(account, getState())) return true;
    // Without a session nobody could keep the account's messages from this device any more.
    if (signal.aborted || !isSilent) return false;
    const request = { url: AUTH_URL.POST_LOGOUT, method: 'POST', body: { sessions: [] } };
    return (await sendFor(account, request, signal)) === undefined;
  };
  return trackLogout(account.userId, tell(), () => exchange.abort());
}

/** For one that the service has begun, or still keeps, of an account that isn't on this device. */
export function endStraySession(userId: string, { getState }: Pick<StoreAccess, 'getState'>): void {
  if (findAccount(getState().user.accounts, userId)) return;
  void endSession({ userId, isEnterpriseUser: false, addedAt: 0 }, { getState });
}

/** Tells the service of logouts that it could not hear of at the time. An account that is signed in anew needs none. */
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
