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

/** Ties a flow to the account that is active now, or to the one that it was begun for. */
export function guardAccount(getState: ReadState = readStore, userId?: string): AccountGuard {
  const { user } = getState();
  const before = userId === undefined ? user : { ...user, activeUserId: userId };
  return { isCurrent: () => isSameAccount(before, getState().user) };
}

/** A session that learns its id while the flow waits is still the same account. */
function isSameAccount(before: UserState, now: UserState): boolean {
  if (before.activeUserId !== null || now.activeUserId === null) {
    return before.activeUserId === now.activeUserId;
  }
  const unnamed = findAccount(before.accounts ?? [], null);
  return isSameSession(unnamed, findAccount(now.accounts ?? [], now.activeUserId));
}
