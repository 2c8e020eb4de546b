import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { takeRefreshMark } from '@/accounts/sessionMarks';
import { BASE_URL } from '@/deployment/environment';
import { exchange, isWebPage } from '@/platform/exchange';
import { AUTH_URL } from './endpoints';

interface Renewal {
  outcome: Promise<boolean>;
  abandon: () => void;
}

const renewalsUnderWay = new Map<string, Renewal>();
const renewalCounts = new Map<string, number>();

/** The service could not be asked, so it is unknown whether the session is valid. */
export class RefreshNetworkError extends Error {
  override name = 'RefreshNetworkError';

  constructor(cause: unknown) {
    super('Session refresh failed due to a network error', { cause });
  }
}

/**
 * Renews the account's session. Resolves to false if the service refused. Each account has only one renewal at a time.
 */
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
 * Aborts renewals of accounts that leave or sign in again: a late one would replace the next session's cookie. Requests
 * that wait for the renewal see a network error.
 */
export function abandonRenewals(userIds: Iterable<string> = renewalsUnderWay.keys()): void {
  for (const userId of [...userIds]) {
    renewalsUnderWay.get(userId)?.abandon();
    renewalsUnderWay.delete(userId);
  }
}

/** The service is busy or asks for patience: the session may still be good. */
const PASSING_STATUSES = new Set([408, 425, 429]);

/** Like `refreshAuthSession`, but the caller can abort it. */
export async function renewSession(userId: string, signal: AbortSignal): Promise<boolean> {
  const answer = await exchange(BASE_URL + AUTH_URL.POST_REFRESH, {
    method: 'POST',
    headers: { [AUTH_HEADER_ACTIVE_USER_ID]: userId },
    signal,
  }).catch((failure) => {
    throw new RefreshNetworkError(failure);
  });
  const { ok, status } = answer.head;
  // A page of a firewall or of a hotel's network says nothing about the session, whatever its status. It must not sign
  // out the user and remove their mail.
  if (status >= 500 || PASSING_STATUSES.has(status) || isWebPage(answer)) {
    throw new RefreshNetworkError(new Error(`the service answered ${status}`));
  }
  if (ok) renewalCounts.set(userId, getSessionRenewals(userId) + 1);
  return ok;
}

/** What to do after an answer: if the session had expired and `renew` could renew it, the request is sent again. */
export async function repeatIfExpired<Answer>(
  answer: Answer,
  status: unknown,
  renew: () => Promise<boolean>,
  send: () => Promise<Answer>,
): Promise<Answer> {
  return status === 401 && (await renew()) ? send() : answer;
}

/**
 * How often the account's session has been renewed. A request that began before the last renewal can simply be sent
 * again.
 */
export function getSessionRenewals(userId: string | null): number {
  return renewalCounts.get(userId ?? '') ?? 0;
}

/**
 * Resolves when the account can send requests. It also does after a refused renewal: the next request then gets a 401.
 */
export async function ensureFreshSession(userId: string | null | undefined): Promise<void> {
  if (!userId) return;
  const renewal = takeRefreshMark(userId)
    ? refreshAuthSession(userId)
    : renewalsUnderWay.get(userId)?.outcome;
  await renewal?.catch(() => undefined);
}
