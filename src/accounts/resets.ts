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

/**
 * Clears what the store holds of the active account. Its caches on the device stay, so that switching back is quick.
 */
export function resetStoreForAccountSwitch(dispatch: AppDispatch): void {
  announceAccountChange();
  clearDecryptKeyCache();
  dispatch(accountLeft());
  resetApiStates(dispatch);
}

/** Clears the store before the account changes, so that no screen shows the former account's data for the next one. */
export function replaceActiveAccount(dispatch: AppDispatch, activate: UnknownAction): void {
  resetStoreForAccountSwitch(dispatch);
  dispatch(activate);
  dispatch(userActions.clearUserData());
}

export function switchActiveAccount(dispatch: AppDispatch, userId: string): void {
  markSessionNeedsRefresh(userId);
  replaceActiveAccount(dispatch, userActions.switchAccount(userId));
}

/**
 * Gives a session without an id the one that the service named in an answer, and keeps the store's data. Returns false
 * if the answer belongs to another account than the one on screen: the caller must then drop it.
 */
export function adoptAccount({ dispatch, getState }: StoreAccess, userId: string): boolean {
  const { accounts, activeUserId } = getState().user;
  if (activeUserId !== null) return userId === activeUserId;
  // If a logout never reached the service, its cookies still work. An answer to them must not sign anybody in.
  if (findAccount(accounts, null)) dispatch(userActions.adoptActiveUserId(userId));
  return true;
}

/** Removes what all accounts share on the device. */
function forgetDevice(): void {
  clearDeviceCaches();
  try {
    clearAllDeviceData();
  } catch (error) {
    console.error('[Accounts] The stored push registration could not be removed:', error);
  }
}

/** Signs out the last account. No account, lock or mail remains on the device. */
export function resetStoreCompletely(dispatch: AppDispatch): void {
  signOutDevice(dispatch, 'last');
}

/** Signs out all accounts. Sends nothing to the service. */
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

/** Removes accounts from this device without a request to the service. */
export function applyLocalLogout(
  dispatch: AppDispatch,
  userIds: readonly string[],
  { getState }: { getState: () => Pick<StoreState, 'user'> },
): LocalLogoutResult {
  const { accounts, activeUserId } = getState().user;
  const leaving = userIds.filter((userId) => userId !== '');
  const remaining = accounts.filter((account) => !leaving.includes(account.userId));
  removeFromDeviceCaches(leaving);
  const isLast = accounts.length > 0 && remaining.length === 0;
  if (isLast || (activeUserId !== null && leaving.includes(activeUserId))) {
    return replaceLeavingAccount(dispatch, accounts, remaining, activeUserId);
  }
  if (remaining.length < accounts.length) {
    dispatch(userActions.hydrateAccountsRegistry({ accounts: remaining, activeUserId }));
    announceDeparture('inactive', leaving);
  }
  return { loggedOutCompletely: false, switchedAccount: false };
}

/** Makes the next account active. If there is none, signs out the device. */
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
 * Removes an account after the service has refused to renew its session. A logout that is under way removes the account
 * itself.
 */
export function handleSessionExpired(
  dispatch: AppDispatch,
  userId: string,
  getState: () => Pick<StoreState, 'user'>,
): LocalLogoutResult {
  if (isSessionEndExpected(userId)) return { loggedOutCompletely: false, switchedAccount: false };
  const account = findAccount(getState().user.accounts, userId);
  const result = applyLocalLogout(dispatch, [userId], { getState });
  if (account) announceSessionLoss(account);
  return result;
}

/** The same for a session that has no id yet. */
export function handleUnnamedSessionExpired({ dispatch, getState }: StoreAccess): void {
  const { accounts } = getState().user;
  // This window is signed out. The accounts are those of other windows.
  if (accounts.length > 0 && !findAccount(accounts, null)) return;
  replaceLeavingAccount(dispatch, accounts, getNamedAccounts(accounts), null);
}
