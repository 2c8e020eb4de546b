import { announceDeparture } from '@/accounts/accountDeparture';
import { findAccount, mergeLocalSessions } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import { announceSessionLoss } from '@/accounts/sessionLoss';
import { isSessionEndExpected } from '@/accounts/sessionMarks';
import type { DeviceAccount, LocalSessionRecord } from '@/accounts/types';
import { removeFromDeviceCaches } from '@/platform/deviceCache';
import type { StoreAccess } from '@/store/state';
import { tellUntoldLogouts } from './tellLogout';
import { readUntoldLogouts } from './untoldLogouts';

/**
 * Applies the service's list of this device's sessions. Without a list nothing changes. `accountsWhenAsked` are the
 * accounts that the device had when the list was asked for.
 */
export function applyLocalSessions(
  { dispatch, getState }: StoreAccess,
  sessions: readonly LocalSessionRecord[] | undefined,
  accountsWhenAsked: readonly DeviceAccount[],
): void {
  if (!Array.isArray(sessions)) return;
  const loggedOut = readUntoldLogouts();
  // The service can be reached again.
  dispatch(tellUntoldLogouts());

  const { user } = getState();
  const merged = mergeLocalSessions(user, sessions, accountsWhenAsked);
  dispatch(userActions.syncAccountsRegistry(merged));
  const left = user.accounts.filter(({ userId }) => !findAccount(merged, userId));
  if (left.length === 0) return;
  const leftIds = left.map(({ userId }) => userId);
  removeFromDeviceCaches(leftIds);
  announceDeparture('inactive', leftIds);
  for (const account of left) {
    const isWanted = loggedOut.includes(account.userId) || isSessionEndExpected(account.userId);
    if (!isWanted) announceSessionLoss(account);
  }
}
