import { findAccount, isSameSession } from './accountList';
import type { AuthState } from './types';

type UserState = Pick<AuthState, 'activeUserId'> & Partial<Pick<AuthState, 'accounts'>>;
type ReadState = () => { user: UserState };

let readStore: ReadState = () => ({ user: { activeUserId: null } });

/** Called once, when the store exists. */
export function connectAccountGuard(getState: ReadState): void {
  readStore = getState;
}

/** The account that is active now. A flow that waited compares it with the one it began with. */
export function getAuthEpoch(getState: ReadState = readStore): string | null {
  return getState().user.activeUserId;
}

export interface AccountGuard {
  isCurrent: () => boolean;
}

/** For what is done without an account on screen, such as a sign-up. */
export const NO_ACCOUNT: AccountGuard = { isCurrent: () => true };

/** Ties a flow to the session that is active now, or to that of the account which it was begun for. */
export function guardAccount(getState: ReadState = readStore, userId?: string): AccountGuard {
  const { user } = getState();
  const before = userId === undefined ? user : { ...user, activeUserId: userId };
  return { isCurrent: () => isSameAccount(before, getState().user) };
}

/**
 * Whoever signs out and in again begins anew: nothing of the old session may end in the new one. A session that learns
 * its id while the flow waits is still the same.
 */
function isSameAccount(before: UserState, now: UserState): boolean {
  const isNamed = before.activeUserId !== null;
  if (isNamed && before.activeUserId !== now.activeUserId) return false;
  const then = findAccount(before.accounts ?? [], before.activeUserId);
  const present = findAccount(now.accounts ?? [], now.activeUserId);
  return then || present ? isSameSession(then, present) : before.activeUserId === now.activeUserId;
}
