import type { BaseQueryApi, BaseQueryFn } from '@reduxjs/toolkit/query';
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { BASE_URL } from '@/deployment/environment';
import { retryClock } from '@/platform/clock';
import type { StoreAccess, StoreState } from '@/store/state';
import { sendThroughIdentity } from '../identity/gate';
import { parseIdentityRejection } from '../identity/rejection';
import { ensureFreshSession, repeatIfExpired } from '../session';
import type { ApiError } from '../types';
import { applyAuthHeaders } from './authHeaders';
import { type ApiMeta, type ApiRequest, type ApiResult, prepareRequest, sendRequest } from './request';
import { captureRequestOwner } from './requestOwner';

interface ApiEndpointOptions {
  /** How often to repeat a request after a temporary failure. By default never. */
  maxRetries?: number;
  /** The request carries a letter. The service may take long to accept it. */
  isUpload?: boolean;
}

const LETTER_TIMEOUT_MS = 120_000;

const ANSWER_FOR_ANOTHER: ApiError = { status: 'CUSTOM_ERROR', error: 'The answer is for another account' };

const RETRY_DELAYS_MS = [400, 1200];
const LATER_RETRY_DELAY_MS = 2500;
const PASSING_FAILURES = new Set<ApiError['status']>([
  'FETCH_ERROR',
  'TIMEOUT_ERROR',
  408,
  425,
  429,
  500,
  502,
  503,
  504,
]);

/**
 * The base query of all layers of the REST API except the auth layer. A request belongs to the account that started it,
 * even if another one is active by the time it ends.
 */
export const createApiBaseQuery: BaseQueryFn<
  string | ApiRequest,
  unknown,
  ApiError,
  ApiEndpointOptions | undefined,
  ApiMeta
> = async (args, api, options) => {
  const store = getStoreAccess(api);
  const request = prepareRequest(args);
  const owner = captureRequestOwner(store, request.headers[AUTH_HEADER_ACTIVE_USER_ID]);
  await ensureFreshSession(owner.getCredentials().activeUserId);

  const send = () =>
    sendThroughIdentity(
      request,
      (identified) =>
        sendRequest(identified, {
          baseUrl: BASE_URL,
          prepareHeaders: (headers) => applyAuthHeaders(headers, owner.getCredentials()),
          signal: api.signal,
          headMs: options?.isUpload ? LETTER_TIMEOUT_MS : undefined,
        }),
      { signal: api.signal, account: { isCurrent: owner.isActive } },
    );

  let result: ApiResult = await send();
  for (let retry = 0; retry < (options?.maxRetries ?? 0); retry += 1) {
    if (!result.error || !PASSING_FAILURES.has(result.error.status)) break;
    await pause(RETRY_DELAYS_MS[retry] ?? LATER_RETRY_DELAY_MS, api.signal);
    if (api.signal.aborted || !owner.isActive()) break;
    result = await send();
  }

  const isForOwner = owner.followAnswer(result.meta?.response);
  if (!result.error) return isForOwner ? result : { error: ANSWER_FOR_ANOTHER };
  if (api.signal.aborted) return result;

  // Refusals that the identity gate handles are not logged.
  if (!parseIdentityRejection(result.error)) logFailure('API Error:', request, result.error);
  if (isAnsweredWithoutSession(request.url)) return result;
  return repeatIfExpired(result, result.error.status, owner.recoverSession, send);
};

/** For these requests, a 401 judges what was sent, such as a password, not the session. */
const isAnsweredWithoutSession = (url: string) =>
  url.includes('/v1/auth/recovery') || url.includes('/v1/auth/refresh');

/** The layers run in the application's store, but the request cache doesn't know its type. */
export const getStoreAccess = (api: Pick<BaseQueryApi, 'getState' | 'dispatch'>): StoreAccess => ({
  getState: api.getState as () => StoreState,
  dispatch: api.dispatch,
});

function pause(delayMs: number, signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      stopWaiting();
      signal.removeEventListener('abort', end);
      resolve();
    };
    const stopWaiting = retryClock.after(delayMs, end);
    signal.addEventListener('abort', end);
  });
}

export function logFailure(title: string, { url }: ApiRequest, error: ApiError): void {
  console.error(title, { url, status: error.status, data: error.data ?? 'No error data' });
}
