import { analytics } from '@/analytics';
import { IDENTITY_BASE_URL } from '@/deployment/environment';
import { deviceInfo, getScreenSize } from '@/platform/deviceInfo';
import { exchange, LostAnswerError } from '@/platform/exchange';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { IDENTITY_API_URL } from '../endpoints';

/** Identifies this installation to the service for a few minutes. */
export interface ContextTicket {
  clientId: string;
  token: string;
}

export type TicketFailure =
  'rejected' | 'forbidden' | 'throttled' | 'unavailable' | 'server' | 'network' | 'timeout';

type TicketOutcome = { ok: true; ticket: ContextTicket } | { ok: false; reason: TicketFailure };

export class IdentityError extends Error {
  override name = 'IdentityError';

  constructor(
    readonly failure: TicketFailure,
    readonly status: number | null,
    message: string,
  ) {
    super(message);
  }
}

const COLLECT_TIMEOUT_MS = 10_000;
const CLIENT_ID_KEY = 'client_id';
const CLIENT_ID_LIMIT = 128;
const APP_VERSION_LIMIT = 32;

let collecting: Promise<TicketOutcome> | null = null;

/** Requests a new ticket. Calls at the same moment share one. Never rejects. */
export function getContextTicket(): Promise<TicketOutcome> {
  collecting ??= requestTicket().finally(() => {
    collecting = null;
  });
  return collecting;
}

async function requestTicket(): Promise<TicketOutcome> {
  const storedClientId = readClientId();
  try {
    const { client_id, token } = await collect(describeDevice(), storedClientId);
    if (client_id !== storedClientId) rememberClientId(client_id);
    analytics.logIdentityAttest('collected');
    return { ok: true, ticket: { clientId: client_id, token } };
  } catch (error) {
    const reason = error instanceof IdentityError ? error.failure : 'server';
    analytics.logIdentityAttest(reason);
    console.warn('[Identity] collect failed', reason, error);
    return { ok: false, reason };
  }
}

/**
 * The id is optional: without it, the service treats this installation as a new one. A storage failure must not stop
 * the request.
 */
function readClientId(): string | undefined {
  try {
    return openKeyValueStore('identity').getString(CLIENT_ID_KEY);
  } catch {
    return undefined;
  }
}

function rememberClientId(clientId: string): void {
  try {
    openKeyValueStore('identity').set(CLIENT_ID_KEY, clientId);
  } catch {
    // The next ticket will create a new client id.
  }
}

interface DeviceSignals {
  app_version?: string;
  client_time: string;
  screen?: { width: number; height: number };
  locale?: { timezone: string; date_time_locale: string };
}

function describeDevice(): DeviceSignals {
  return {
    app_version: truncateForIdentity(deviceInfo.appVersion, APP_VERSION_LIMIT),
    client_time: new Date().toISOString(),
    screen: getScreenSize(),
    locale: readLocale(),
  };
}

function readLocale(): DeviceSignals['locale'] {
  try {
    const { timeZone, locale } = Intl.DateTimeFormat().resolvedOptions();
    return timeZone && locale ? { timezone: timeZone, date_time_locale: locale } : undefined;
  } catch {
    return undefined;
  }
}

/** The identity service refuses longer fields. */
export function truncateForIdentity(text: string | undefined, limit: number): string | undefined {
  return text ? text.slice(0, limit) : undefined;
}

const FAILURES_BY_STATUS = new Map<number, TicketFailure>([
  [400, 'rejected'],
  [401, 'rejected'],
  [403, 'forbidden'],
  [429, 'throttled'],
]);

export async function collect(
  body: DeviceSignals,
  storedClientId: string | undefined,
): Promise<{ client_id: string; token: string }> {
  const clientId = truncateForIdentity(storedClientId, CLIENT_ID_LIMIT);
  const { head, getText } = await exchange(IDENTITY_BASE_URL + IDENTITY_API_URL.COLLECT, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(clientId && { 'x-client-id': clientId }) },
    body: JSON.stringify(body),
    patienceMs: COLLECT_TIMEOUT_MS,
  }).catch((failure) => {
    throw failure instanceof LostAnswerError && failure.isLate
      ? new IdentityError('timeout', null, 'collect timed out')
      : new IdentityError('network', null, `collect request failed: ${failure}`);
  });
  const { ok, status } = head;
  if (!ok) {
    const failure = FAILURES_BY_STATUS.get(status) ?? (status >= 500 ? 'unavailable' : 'server');
    throw new IdentityError(failure, status, `collect rejected with ${status}`);
  }
  const answer = JSON.parse(getText()) as { client_id?: string; token?: string } | null;
  if (!answer?.client_id || !answer.token) {
    throw new IdentityError('server', status, 'collect returned an incomplete ticket');
  }
  return { client_id: answer.client_id, token: answer.token };
}
