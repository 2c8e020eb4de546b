import type { UnknownAction } from '@reduxjs/toolkit';
import { clearDeviceCaches, removeFromDeviceCaches } from '@/platform/deviceCache';
import { accountLeft } from '@/store/accountLeft';
import { REQUEST_LAYERS } from '@/store/requestLayers';
import type { AppDispatch, StoreAccess, StoreState } from '@/store/state';
import { announceAccountChange } from './accountChange';
import { type AccountDeparture, announceDeparture } from './accountDeparture';
import { findAccount, getNamedAccounts, resolveNextActiveUserId } from './accountList';
import { userActions } from './authSlice';
import { clearDecryptKeyCache } from './keys';
import { clearAllDeviceData } from './pushRegistration';
import { announceSessionLoss } from './sessionLoss';
import { isSessionEndExpected, markSessionNeedsRefresh } from './sessionMarks';
import type { DeviceAccount } from './types';

export function resetApiStates(dispatch: AppDispatch): void {
  for (const layer of REQUEST_LAYERS) dispatch({ type: `${layer}/resetApiState` });
}

/** Whatever the store holds of one account. Its caches on the device stay, so that coming back is quick. */
export function resetStoreForAccountSwitch(dispatch: AppDispatch): void {
  announceAccountChange();
  clearDecryptKeyCache();
  dispatch(accountLeft());
  resetApiStates(dispatch);
}

/** The store is clean before the account changes: nothing of the former one is ever shown for the next. */
function replaceActiveAccount(dispatch: AppDispatch, activate: UnknownAction): void {
  resetStoreForAccountSwitch(dispatch);
  dispatch(activate);
  dispatch(userActions.clearUserData());
}

export function switchActiveAccount(dispatch: AppDispatch, userId: string): void {
  markSessionNeedsRefresh(userId);
  replaceActiveAccount(dispatch, userActions.switchAccount(userId));
}

/**
 * A session that has not learned its id takes the one that the service named in an answer, and keeps what the store
 * holds. False when the answer is for another account than the one on screen: then nobody here may have it.
 */
export function adoptAccount({ dispatch, getState }: StoreAccess, userId: string): boolean {
  const { accounts, activeUserId } = getState().user;
  if (activeUserId !== null) return userId === activeUserId;
  // Cookies may outlive a logout that never reached the service: nobody is signed in by an answer.
  if (findAccount(accounts, null)) dispatch(userActions.adoptActiveUserId(userId));
  return true;
}

/** What lies on the device for all its accounts together. */
function forgetDevice(): void {
  clearDeviceCaches();
  try {
    clearAllDeviceData();
  } catch (error) {
    console.error('[Accounts] The stored push registration could not be removed:', error);
  }
}

/** Signs the device out: no account, no lock and no mail remain. */
export function resetStoreCompletely(dispatch: AppDispatch): void {
  signOutDevice(dispatch, 'last');
}

/** The same, and whatever the accounts had downloaded goes with them. Tells the service nothing. */
export function clearLocalSessionData(dispatch: AppDispatch): void {
  signOutDevice(dispatch, 'everyone');
}

function signOutDevice(dispatch: AppDispatch, departure: AccountDeparture): void {
  resetStoreForAccountSwitch(dispatch);
  forgetDevice();
  dispatch(userActions.clean());
  announceDeparture(departure);
}

/** At most one of them is true. */
export interface LocalLogoutResult {
  /** No account is left: the store is empty. */
  loggedOutCompletely: boolean;
  /** Another account became the active one. */
  switchedAccount: boolean;
}

/** Takes accounts off this device without telling the service. */
export function applyLocalLogout(
  dispatch: AppDispatch,
  userIds: readonly string[],
  { getState }: { getState: () => Pick<StoreState, 'user'> },
): LocalLogoutResult {
  const { accounts, activeUserId } = getState().user;
  const leaving = userIds.filter((userId) => userId !== '');
  const remaining = accounts.filter((account) => !leaving.includes(account.userId));
  removeFromDeviceCaches(leaving);
  if (activeUserId !== null && leaving.includes(activeUserId)) {
    return replaceLeavingAccount(dispatch, accounts, remaining, activeUserId);
  }
  if (remaining.length < accounts.length) {
    dispatch(userActions.hydrateAccountsRegistry({ accounts: remaining, activeUserId }));
    announceDeparture('inactive', leaving);
  }
  return { loggedOutCompletely: false, switchedAccount: false };
}

/** The next account takes the place of the active one. Without another, the device is signed out. */
function replaceLeavingAccount(
  dispatch: AppDispatch,
  accounts: readonly DeviceAccount[],
  remaining: DeviceAccount[],
  leavingId: string | null,
): LocalLogoutResult {
  const next = resolveNextActiveUserId(leavingId, accounts, getNamedAccounts(remaining));
  if (next === null) {
    resetStoreCompletely(dispatch);
    return { loggedOutCompletely: true, switchedAccount: false };
  }
  markSessionNeedsRefresh(next);
  replaceActiveAccount(
    dispatch,
    userActions.hydrateAccountsRegistry({ accounts: remaining, activeUserId: next }),
  );
  announceDeparture('active', leavingId ? [leavingId] : []);
  return { loggedOutCompletely: false, switchedAccount: true };
}

/**
 * The service refused to renew the account's session, so there is nobody left to tell. Whoever ended the account takes it
 * off the device as well.
 */
export function handleSessionExpired(
  dispatch: AppDispatch,
  userId: string,
  getState: () => Pick<StoreState, 'user'>,
): LocalLogoutResult {
  if (isSessionEndExpected(userId)) return { loggedOutCompletely: false, switchedAccount: false };
  const account = findAccount(getState().user.accounts, userId);
  const result = applyLocalLogout(dispatch, [userId], { getState });
  if (account && (result.switchedAccount || result.loggedOutCompletely)) announceSessionLoss(account);
  return result;
}

/** The same for a session that never learned whose it is. */
export function handleUnnamedSessionExpired({ dispatch, getState }: StoreAccess): void {
  const { accounts } = getState().user;
  replaceLeavingAccount(dispatch, accounts, getNamedAccounts(accounts), null);
}
