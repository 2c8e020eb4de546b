import { findAccount } from '@/accounts/accountList';
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import type { AuthState, DeviceAccount } from '@/accounts/types';

interface StateWithUser {
  user: Pick<AuthState, 'activeUserId' | 'token' | 'accounts'>;
}

export interface AuthCredentials {
  activeUserId: string | null;
  /** Only accounts of an older version still have a token. All others use session cookies. */
  legacyToken: string | null;
}

/** An older version stored a missing token as the text "null". */
const asToken = (token: string | null | undefined) => (token && token !== 'null' ? token : null);

/** The credentials of an account that need not be the active one. */
export function getAccountCredentials({ userId, accessToken }: DeviceAccount): AuthCredentials {
  return { activeUserId: userId || null, legacyToken: asToken(accessToken) };
}

export function getAuthCredentials({ user }: StateWithUser): AuthCredentials {
  return { activeUserId: user.activeUserId || null, legacyToken: asToken(user.token) };
}

/** The current credentials of a request's account after another account has become active. */
export function renewCredentials(owner: AuthCredentials, { user }: StateWithUser): AuthCredentials {
  if (owner.activeUserId === null) return owner;
  return { ...owner, legacyToken: asToken(findAccount(user.accounts, owner.activeUserId)?.accessToken) };
}

function toHeaderRecord({ activeUserId, legacyToken }: AuthCredentials): Record<string, string> {
  return {
    ...(activeUserId && { [AUTH_HEADER_ACTIVE_USER_ID]: activeUserId }),
    ...(legacyToken && { Authorization: `Bearer ${legacyToken}` }),
  };
}

export function applyAuthHeaders(headers: Headers, credentials: AuthCredentials): Headers {
  for (const [name, value] of Object.entries(toHeaderRecord(credentials))) headers.set(name, value);
  return headers;
}

/** The account headers for requests that bypass the API layers, such as event streams. */
export function getAuthHeaderRecord(state: StateWithUser): Record<string, string> {
  return toHeaderRecord(getAuthCredentials(state));
}
