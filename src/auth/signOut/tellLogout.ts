import { findAccount, isSameSession } from '@/accounts/accountList';
import type { DeviceAccount } from '@/accounts/types';
import { AUTH_URL } from '@/api/endpoints';
import { renewSession } from '@/api/session';
import type { AppThunk, StoreAccess, StoreState } from '@/store/state';
import { sendFor, setAccountPushRegistration } from './accountRequests';
import { noteLogout, readUntoldLogouts } from './untoldLogouts';

/** By account: each can be broken off. */
const underWay = new Map<string, () => void>();

/**
 * A logout that is still on its way to the service when somebody signs in would take the new session's cookie along.
 * It is broken off and told later; the service ends a device's former session by itself when the same account returns.
 */
export function abandonLogouts(): void {
  for (const abandon of underWay.values()) abandon();
}

/** Until the service has heard of a logout, it stands among the untold ones: the application may be killed before. */
export async function trackLogout(
  userId: string,
  telling: PromiseLike<boolean>,
  abandon: () => void,
): Promise<void> {
  noteLogout(userId, false);
  underWay.set(userId, abandon);
  try {
    noteLogout(userId, await telling);
  } finally {
    underWay.delete(userId);
  }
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
    if (signal.aborted || isReplaced(account, getState())) return false;
    await setAccountPushRegistration(account, false, signal);
    if (signal.aborted || isReplaced(account, getState())) return false;
    const request = { url: AUTH_URL.POST_LOGOUT, method: 'POST', body: { sessions: [] } };
    return (await sendFor(account, request, signal)) === undefined;
  };
  return trackLogout(account.userId, tell(), () => exchange.abort());
}

/** Tells the service of logouts that it could not hear of at the time. An account that is signed in anew needs none. */
export function tellUntoldLogouts(): AppThunk<void> {
  return (_dispatch, getState) => {
    for (const userId of readUntoldLogouts()) {
      if (underWay.has(userId)) continue;
      if (findAccount(getState().user.accounts, userId)) noteLogout(userId, true);
      else void endSession({ userId, isEnterpriseUser: false, addedAt: 0 }, { getState });
    }
  };
}
