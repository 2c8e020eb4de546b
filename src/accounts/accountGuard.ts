import type { AuthState } from './types';

type ReadState = () => { user: Pick<AuthState, 'activeUserId'> };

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

/** Ties a flow to the account that is active now. */
export function guardAccount(getState: ReadState = readStore): AccountGuard {
  const epoch = getAuthEpoch(getState);
  return { isCurrent: () => getAuthEpoch(getState) === epoch };
}
