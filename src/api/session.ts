import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { takeRefreshMark } from '@/accounts/sessionMarks';
import { BASE_URL } from '@/deployment/environment';
import { httpFetch } from '@/platform/http';
import { AUTH_URL } from './endpoints';
import type { ApiErrorData } from './types';

/** Past this the network is taken for dead: every request of the account waits for the renewal. */
const REFRESH_TIMEOUT_MS = 60_000;

interface Renewal {
  outcome: Promise<boolean>;
  abandon: () => void;
}

const renewalsUnderWay = new Map<string, Renewal>();
const renewalCounts = new Map<string, number>();

/** The service could not be asked, so nothing is known about the session. */
export class RefreshNetworkError extends Error {
  override name = 'RefreshNetworkError';

  constructor(cause: unknown) {
    super('Session refresh failed due to a network error', { cause });
  }
}

/** True when the service renewed the account's session, false when it refused. One renewal per account at a time. */
export function refreshAuthSession(userId: string): Promise<boolean> {
  const underWay = renewalsUnderWay.get(userId);
  if (underWay) return underWay.outcome;

  const exchange = new AbortController();
  const renewal: Renewal = {
    outcome: renewSession(userId, exchange.signal).finally(() => {
      if (renewalsUnderWay.get(userId) === renewal) renewalsUnderWay.delete(userId);
    }),
    abandon: () => exchange.abort(),
  };
  renewalsUnderWay.set(userId, renewal);
  return renewal.outcome;
}

/**
 * For accounts that leave or sign in anew: a renewal that comes late would put the cookie of the former session over
 * that of the next. To those who wait for it the network has failed.
 */
export function abandonRenewals(userIds: Iterable<string> = renewalsUnderWay.keys()): void {
  for (const userId of [...userIds]) {
    renewalsUnderWay.get(userId)?.abandon();
    renewalsUnderWay.delete(userId);
  }
}

/** The same as `refreshAuthSession`, for whoever breaks it off by a signal of its own. */
export async function renewSession(userId: string, signal: AbortSignal): Promise<boolean> {
  const exchange = new AbortController();
  const abort = () => exchange.abort();
  const timer = setTimeout(abort, REFRESH_TIMEOUT_MS);
  if (signal.aborted) abort();
  signal.addEventListener('abort', abort);
  let response: Response;
  try {
    response = await httpFetch(BASE_URL + AUTH_URL.POST_REFRESH, {
      method: 'POST',
      headers: { [AUTH_HEADER_ACTIVE_USER_ID]: userId },
      signal: exchange.signal,
    });
  } catch (failure) {
    throw new RefreshNetworkError(failure);
  } finally {
    clearTimeout(timer);
    signal.removeEventListener('abort', abort);
  }
  if (response.ok) renewalCounts.set(userId, getSessionRenewals(userId) + 1);
  else if (!(await isRefusal(response))) {
    throw new RefreshNetworkError(new Error(`the service answered ${response.status}`));
  }
  return response.ok;
}

/** Said by the service itself. A firewall's page in its place must cost nobody the account and its mail. */
async function isRefusal(response: Response): Promise<boolean> {
  if (response.status !== 403) return response.status === 401;
  const body: Partial<ApiErrorData> | null = await response.json().catch(() => null);
  return typeof body?.error === 'string';
}

/** How often the account's session was renewed: a request that began before the last time may just be sent again. */
export function getSessionRenewals(userId: string | null): number {
  return renewalCounts.get(userId ?? '') ?? 0;
}

/** Settles when the account may send. A refused renewal is no matter here: the request that follows meets the 401. */
export async function ensureFreshSession(userId: string | null | undefined): Promise<void> {
  if (!userId) return;
  const renewal = takeRefreshMark(userId)
    ? refreshAuthSession(userId)
    : renewalsUnderWay.get(userId)?.outcome;
  await renewal?.catch(() => undefined);
}
