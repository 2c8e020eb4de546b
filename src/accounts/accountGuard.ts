import { findAccount, isSameStay } from './accountList';
import type { AuthState } from './types';

type UserState = Pick<AuthState, 'activeUserId'> & Partial<Pick<AuthState, 'accounts'>>;
type ReadState = () => { user: UserState };

let readStore: ReadState = () => ({ user: { activeUserId: null } });

/** Called once, when the store exists. */
export function connectAccountGuard(getState: ReadState): void {
  readStore = getState;
}

/** The id of the active account. A flow compares it before and after a wait. */
export function getAuthEpoch(getState: ReadState = readStore): string | null {
  return getState().user.activeUserId;
}

export interface AccountGuard {
  isCurrent: () => boolean;
}

/** For flows without an account, such as a sign-up. */
export const NO_ACCOUNT: AccountGuard = { isCurrent: () => true };

/**
 * Ties a flow to the session of the active account, or of the given one. After each wait, `isCurrent` tells whether
 * that session is still the active one.
 */
export function guardAccount(getState: ReadState = readStore, userId?: string): AccountGuard {
  const { user } = getState();
  const before = userId === undefined ? user : { ...user, activeUserId: userId };
  return { isCurrent: () => isSameAccount(before, getState().user) };
}

/**
 * A user who signs out and in again has a new session, so a flow of the old one must stop. A session that receives its
 * id while the flow waits stays the same.
 */
function isSameAccount(before: UserState, now: UserState): boolean {
  const isNamed = before.activeUserId !== null;
  if (isNamed && before.activeUserId !== now.activeUserId) return false;
  const then = findAccount(before.accounts ?? [], before.activeUserId);
  const present = findAccount(now.accounts ?? [], now.activeUserId);
  return then || present ? isSameStay(then, present) : before.activeUserId === now.activeUserId;
}
