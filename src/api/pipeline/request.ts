import type { QueryReturnValue } from '@reduxjs/toolkit/query';
import type { AccountGuard } from '@/accounts/accountGuard';
import { noteServiceTime } from '@/accounts/serviceTime';
import type { BodyPart } from '@/platform/bodyParts';
import { httpFetch, readBytes } from '@/platform/http';
import type { ApiError } from '../types';
import { readErrorBody } from './errorBody';
import { writeJson } from './jsonPieces';

export interface ApiRequest {
  /** Relative to the layer's base address. */
  url: string;
  method?: string;
  headers?: Record<string, string | undefined>;
  /** Records and lists are sent as JSON, a form as it is. */
  body?: unknown;
  params?: Record<string, string | number | boolean | undefined>;
  /** "bytes" returns the answer's body as a `Uint8Array`. */
  answer?: 'json' | 'bytes';
  /** The request's account, if the layer can't know it. */
  account?: AccountGuard;
}

/** A request whose body is already encoded, so that it can be sent again at no cost. */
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
  /** The caller's signal. Aborting it ends the request. */
  signal?: AbortSignal;
  /** How long the answer's headers may take to arrive. */
  timeoutMs?: number;
  /**
   * Called when the answer's headers have arrived, and cookies with them. The body may take long on a slow network.
   */
  onHead?: (response: Response) => void;
}

export function prepareRequest(request: string | ApiRequest): PreparedRequest {
  const { headers, body, ...rest } = typeof request === 'string' ? { url: request } : request;
  if (body === undefined || body === null) return { ...rest, headers: { ...headers } };
  if (body instanceof FormData) return { ...rest, headers: { ...headers }, body };
  return { ...rest, headers: { 'content-type': 'application/json', ...headers }, body: writeJson(body) };
}

/** Sends one request. Returns every failure as a value and never throws. */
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
    // The time limit applies only until the answer begins: a long body on a slow network may take longer.
    clearTimeout(timer);
    noteServiceTime(response.headers.get('date'));
    options.onHead?.(response);
    return await readAnswer(response, request.answer);
  } catch (failure) {
    // The headers may have arrived before the failure, and a cookie with them.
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
