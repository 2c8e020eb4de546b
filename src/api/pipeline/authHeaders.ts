import type { AuthState } from '@/accounts/types';

interface StateWithUser {
  user: Pick<AuthState, 'activeUserId' | 'token' | 'accounts'>;
}

export interface AuthCredentials {
  activeUserId: string | null;
  /** Only accounts of an older version still carry one; all others have session cookies. */
  legacyToken: string | null;
}

/** An older version stored the absence of a token as this text. */
const asToken = (token: string | null | undefined) => (token && token !== 'null' ? token : null);

export function getAuthCredentials({ user }: StateWithUser): AuthCredentials {
  return { activeUserId: user.activeUserId || null, legacyToken: asToken(user.token) };
}

/**
 * Whether the account that began a request is still the active one. An account of an older version may learn
 * its id meanwhile: its token tells that it is the same.
 */
export function isActiveAccount(owner: AuthCredentials, state: StateWithUser): boolean {
  const current = getAuthCredentials(state);
  if (owner.activeUserId !== null) return owner.activeUserId === current.activeUserId;
  if (owner.legacyToken !== null) return owner.legacyToken === current.legacyToken;
  return current.activeUserId === null && current.legacyToken === null;
}

/** The owner's credentials as they are now, also while another account is active. */
export function getOwnerCredentials(owner: AuthCredentials, state: StateWithUser): AuthCredentials {
  if (isActiveAccount(owner, state)) return getAuthCredentials(state);
  if (owner.activeUserId === null) return owner;
  const account = state.user.accounts.find(({ userId }) => userId === owner.activeUserId);
  return { activeUserId: owner.activeUserId, legacyToken: asToken(account?.accessToken) };
}

function toHeaderRecord({ activeUserId, legacyToken }: AuthCredentials): Record<string, string> {
  return {
    ...(activeUserId && { 'x-user-id': activeUserId }),
    ...(legacyToken && { Authorization: `Bearer ${legacyToken}` }),
  };
}

export function applyAuthHeaders(headers: Headers, credentials: AuthCredentials): Headers {
  for (const [name, value] of Object.entries(toHeaderRecord(credentials))) headers.set(name, value);
  return headers;
}

/** The account headers of requests that bypass the API layers, such as event streams. */
export function getAuthHeaderRecord(state: StateWithUser): Record<string, string> {
  return toHeaderRecord(getAuthCredentials(state));
}
