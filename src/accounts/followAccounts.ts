import { copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { removeFromDeviceCaches } from '@/platform/deviceCache';
import type { StoreAccess } from '@/store/state';
import { announceDeparture } from './accountDeparture';
import {
  findAccount,
  followStored,
  getNamedAccounts,
  isSameSession,
  resolveNextActiveUserId,
} from './accountList';
import { userActions } from './authSlice';
import { readSharedAccounts } from './registry';
import { replaceActiveAccount } from './resets';
import { announceSessionLoss } from './sessionLoss';
import { isSessionEndExpected, markSessionNeedsRefresh } from './sessionMarks';
import type { DeviceAccount } from './types';

interface FollowedAccounts {
  /** The account on screen has left the device. Another one, or none, has taken its place. */
  isReplaced: boolean;
  /** Accounts whose present session began in another window. */
  begun: string[];
}

/** A session that had no id yet may have received it in another window. */
const findPresent = (stored: readonly DeviceAccount[], active: DeviceAccount): DeviceAccount | undefined =>
  active.userId
    ? findAccount(stored, active.userId)
    : stored.find((account) => isSameSession(account, active));

/**
 * Takes the accounts that other windows have added, changed or removed. This window goes on showing its own account
 * while the device has it. Without one it stays signed out: the user may be signing in. Stores nothing, and returns
 * undefined if the storage can't be read.
 */
export function followAccounts({ dispatch, getState }: StoreAccess): FollowedAccounts | undefined {
  const { accounts, activeUserId } = getState().user;
  const stored = readSharedAccounts(accounts);
  if (!stored) return undefined;
  const active = findAccount(accounts, activeUserId);
  const present = active && findPresent(stored, active);
  // A session without an id belongs to the window that began it.
  const own = stored.filter((account) => account.userId !== '' || account === present);
  const shared = copyWithStructuralSharing(
    accounts,
    own.map((account) => {
      const known = findAccount(accounts, account.userId);
      return copyWithStructuralSharing(known, followStored(account, known));
    }),
  );
  const begun = shared.filter((account) => !isSameSession(account, findAccount(accounts, account.userId)));
  const left = accounts.filter(({ userId }) => !findAccount(shared, userId) && userId !== '');
  const leftIds = left.map(({ userId }) => userId);
  // A late answer may have filled them again.
  removeFromDeviceCaches(leftIds);

  const isReplaced = active !== undefined && !present;
  if (isReplaced) {
    // An account that this window hasn't known until now belongs to the next person.
    const known = getNamedAccounts(shared).filter(({ userId }) => findAccount(accounts, userId));
    const next = resolveNextActiveUserId(activeUserId, accounts, known);
    markSessionNeedsRefresh(next);
    replaceActiveAccount(dispatch, userActions.followOthers({ accounts: shared, activeUserId: next }));
    announceDeparture(next ? 'active' : 'elsewhere', next ? leftIds : undefined);
    if (next && !isSessionEndExpected(active.userId)) announceSessionLoss(active);
  } else if (shared !== accounts) {
    dispatch(userActions.followOthers({ accounts: shared, activeUserId: present?.userId || null }));
    if (left.length > 0) announceDeparture('inactive', leftIds);
  }
  return { isReplaced, begun: begun.map(({ userId }) => userId) };
}
