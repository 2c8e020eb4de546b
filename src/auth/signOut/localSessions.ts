import { announceDeparture } from '@/accounts/accountDeparture';
import { findAccount, mergeLocalSessions } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import type { DeviceAccount, LocalSessionRecord } from '@/accounts/types';
import { removeFromDeviceCaches } from '@/platform/deviceCache';
import type { StoreAccess } from '@/store/state';
import { tellUntoldLogouts } from './tellLogout';
import { readUntoldLogouts } from './untoldLogouts';

/**
 * Applies the service's list of this device's sessions. Without a list nothing changes. An account that the user signed
 * out here doesn't return, whether that happened while the list was on its way (`accountsWhenAsked`) or while the
 * service could not be reached. The service is then told of the logout.
 */
export function applyLocalSessions(
  { dispatch, getState }: StoreAccess,
  sessions: readonly LocalSessionRecord[] | undefined,
  accountsWhenAsked: readonly DeviceAccount[],
): void {
  if (!Array.isArray(sessions)) return;
  const { user } = getState();
  const { accounts } = user;
  const unfinished = new Set(readUntoldLogouts().filter((userId) => !findAccount(accounts, userId)));
  dispatch(tellUntoldLogouts());

  const wanted = sessions.filter(({ userId }) => !unfinished.has(userId));
  const merged = mergeLocalSessions(user, wanted, accountsWhenAsked);
  dispatch(userActions.syncAccountsRegistry(merged));
  const kept = new Set(merged.map((account) => account.userId));
  const left = accounts.map((account) => account.userId).filter((userId) => !kept.has(userId));
  removeFromDeviceCaches(left);
  if (left.length > 0) announceDeparture('inactive', left);
}
