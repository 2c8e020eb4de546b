import type { QueryReturnValue } from '@reduxjs/toolkit/query';
import type { AccountGuard } from '@/accounts/accountGuard';
import { noteServiceTime } from '@/accounts/serviceTime';
import type { BodyPart } from '@/platform/bodyParts';
import { type Answer, exchange, LostAnswerError } from '@/platform/exchange';
import { readText } from '@/platform/http';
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
  /**
   * What a success brings. By default it is a record or a list, and an empty answer counts as lost. After "status" it may
   * be empty. "bytes" returns the body as a `Uint8Array`.
   */
  answer?: 'record' | 'status' | 'bytes';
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
  /** How long the service may be silent: until its answer begins, and from each piece of it to the next. */
  timeoutMs: number;
  /** How long the answer may take to begin, if sending the request takes longer. */
  uploadMs?: number;
  /** Called when the answer's headers have arrived, and cookies with them, but perhaps not yet its body. */
  onHead?: (head: Response) => void;
}

export function prepareRequest(request: string | ApiRequest): PreparedRequest {
  const { headers, body, ...rest } = typeof request === 'string' ? { url: request } : request;
  if (body === undefined || body === null) return { ...rest, headers: { ...headers } };
  if (body instanceof FormData) return { ...rest, headers: { ...headers }, body };
  return { ...rest, headers: { 'content-type': 'application/json', ...headers }, body: writeJson(body) };
}

/** Sends one request. Returns every failure as a value and never throws. */
export async function sendRequest(request: PreparedRequest, options: SendOptions): Promise<ApiResult> {
  const { baseUrl, prepareHeaders, timeoutMs, onHead, ...rest } = options;
  let response: Response | undefined;
  try {
    const answer = await exchange(baseUrl + pathWithParams(request), {
      ...rest,
      method: request.method ?? 'GET',
      headers: requestHeaders(request, prepareHeaders),
      body: request.body,
      patienceMs: timeoutMs,
      onHead: (head) => {
        response = head;
        noteServiceTime(head.headers.get('date'));
        onHead?.(head);
      },
    });
    return readAnswer(answer, request.answer);
  } catch (failure) {
    // The headers may have arrived before the failure, and a cookie with them.
    const meta = response && { response };
    return failure instanceof LostAnswerError && failure.isLate
      ? { error: { status: 'TIMEOUT_ERROR', error: 'TimeoutError: Request timed out' }, meta }
      : { error: { status: 'FETCH_ERROR', error: String(failure) }, meta };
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

function readAnswer({ head, bytes }: Answer, answer: ApiRequest['answer']): ApiResult {
  const meta = { response: head };
  if (head.ok && answer === 'bytes') return { data: bytes, meta };
  const text = readText(bytes);
  if (head.ok) {
    const data: unknown = text === '' ? null : JSON.parse(text);
    if (data === null && answer !== 'status') throw new Error('The answer is empty');
    return { data, meta };
  }
  return { error: { status: head.status, ...readErrorBody(text) }, meta };
}
