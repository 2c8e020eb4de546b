import type { QueryReturnValue } from '@reduxjs/toolkit/query';
import type { AccountGuard } from '@/accounts/accountGuard';
import { noteServiceTime } from '@/accounts/serviceTime';
import type { ApiError } from '@/api/types';
import type { BodyPart } from '@/platform/bodyParts';
import { httpFetch, readBytes } from '@/platform/http';
import { readErrorBody } from './errorBody';
import { writeJson } from './jsonPieces';

/** A request as an endpoint describes it. */
export interface ApiRequest {
  /** Relative to the layer's base address. */
  url: string;
  method?: string;
  headers?: Record<string, string | undefined>;
  /** A record or list is sent as JSON, a form as it is. */
  body?: unknown;
  params?: Record<string, string | number | boolean | undefined>;
  /** "bytes" hands the answer's body on as a `Uint8Array`. */
  answer?: 'json' | 'bytes';
  /** Whose it is, where the layer doesn't know. */
  account?: AccountGuard;
}

/** A request whose body is ready for the wire, so that sending it again costs nothing. */
export interface PreparedRequest extends ApiRequest {
  headers: Record<string, string | undefined>;
  body?: string | BodyPart | FormData;
}

export interface ApiMeta {
  response?: Response;
}

export type ApiResult = QueryReturnValue<unknown, ApiError, ApiMeta>;

interface SendOptions {
  baseUrl: string;
  prepareHeaders: (headers: Headers) => void;
  /** Of the caller: the end of it ends the request. */
  signal?: AbortSignal;
  /** How long the head of the answer may take. */
  timeoutMs?: number;
  /** Hears of the head, which brings the cookies. The rest may take long on a slow line. */
  onHead?: (response: Response) => void;
}

export function prepareRequest(request: string | ApiRequest): PreparedRequest {
  const { headers, body, ...rest } = typeof request === 'string' ? { url: request } : request;
  if (body === undefined || body === null) return { ...rest, headers: { ...headers } };
  if (body instanceof FormData) return { ...rest, headers: { ...headers }, body };
  return { ...rest, headers: { 'content-type': 'application/json', ...headers }, body: writeJson(body) };
}

/** One exchange with the service. Every failure is a value; nothing is thrown. */
export async function sendRequest(request: PreparedRequest, options: SendOptions): Promise<ApiResult> {
  const exchange = new AbortController();
  let timedOut = false;
  const timer =
    options.timeoutMs === undefined
      ? undefined
      : setTimeout(() => {
          timedOut = true;
          exchange.abort();
        }, options.timeoutMs);
  const abort = () => exchange.abort();
  if (options.signal?.aborted) abort();
  options.signal?.addEventListener('abort', abort);

  let response: Response | undefined;
  try {
    response = await httpFetch(options.baseUrl + pathWithParams(request), {
      method: request.method ?? 'GET',
      headers: requestHeaders(request, options.prepareHeaders),
      body: request.body,
      signal: exchange.signal,
    });
    // The limit is for the answer to begin: a long body on a slow network may take its time.
    clearTimeout(timer);
    noteServiceTime(response.headers.get('date'));
    options.onHead?.(response);
    return await readAnswer(response, request.answer);
  } catch (failure) {
    // The head of the answer may have come, and with it a cookie.
    const meta = response && { response };
    return timedOut
      ? { error: { status: 'TIMEOUT_ERROR', error: 'TimeoutError: Request timed out' }, meta }
      : { error: { status: 'FETCH_ERROR', error: String(failure) }, meta };
  } finally {
    clearTimeout(timer);
    options.signal?.removeEventListener('abort', abort);
  }
}

function pathWithParams({ url, params = {} }: PreparedRequest): string {
  const pieces = Object.entries(params)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`);
  if (pieces.length === 0) return url;
  return `${url}${url.includes('?') ? '&' : '?'}${pieces.join('&')}`;
}

function requestHeaders(request: PreparedRequest, prepare: SendOptions['prepareHeaders']): Headers {
  const headers = new Headers({ accept: 'application/json' });
  for (const [name, value] of Object.entries(request.headers)) {
    if (value !== undefined) headers.set(name, value);
  }
  prepare(headers);
  return headers;
}

async function readAnswer(response: Response, answer: ApiRequest['answer']): Promise<ApiResult> {
  const meta = { response };
  if (response.ok) {
    if (answer === 'bytes') return { data: await readBytes(response), meta };
    const text = await response.text();
    return { data: text === '' ? null : JSON.parse(text), meta };
  }
  const text = await response.text().catch(() => '');
  return { error: { status: response.status, ...readErrorBody(text) }, meta };
}
