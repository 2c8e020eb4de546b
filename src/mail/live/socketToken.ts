import { userSelectors } from '@/accounts/userSelectors';
import { AUTH_URL } from '@/api/endpoints';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import { getAuthCredentials } from '@/api/pipeline/authHeaders';
import type { StoreAccess } from '@/store/state';

/** Fetches a short-lived token for the event socket; null when there is none. It isn't kept in the request cache. */
export async function fetchWsToken(store: StoreAccess): Promise<string | null> {
  if (!userSelectors.isAuthenticated(store.getState())) return null;
  const { signal, abort } = createAbort();
  const request = {
    ...store,
    signal,
    abort,
    extra: undefined,
    endpoint: 'getWsToken',
    type: 'query' as const,
  };
  const { data } = await createApiBaseQuery(AUTH_URL.GET_WS_TOKEN, request, undefined);
  const token = (data as { token?: unknown } | null | undefined)?.token;
  return typeof token === 'string' && token !== '' ? token : null;
}

function createAbort() {
  const controller = new AbortController();
  return { signal: controller.signal, abort: () => controller.abort() };
}

/** Sessions that began in an older version have a token of their own, which also opens the socket. */
export async function getSocketAuth(store: StoreAccess): Promise<{ token: string } | null> {
  const token = (await fetchWsToken(store)) ?? getAuthCredentials(store.getState()).legacyToken;
  return token ? { token } : null;
}
