import type { QueryReturnValue } from '@reduxjs/toolkit/query';
import type { AccountGuard } from '@/accounts/accountGuard';
import { noteServiceTime } from '@/accounts/serviceTime';
import type { BodyPart } from '@/platform/bodyParts';
import { type Answer, type ExchangeOptions, exchange, type LostAnswerError } from '@/platform/exchange';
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
  /** The size of a requested file, if it is known. Any other answer counts as lost. */
  size?: number;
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

interface SendOptions extends Pick<ExchangeOptions, 'signal' | 'patienceMs' | 'headMs' | 'onHead'> {
  baseUrl: string;
  prepareHeaders: (headers: Headers) => void;
}

export function prepareRequest(request: string | ApiRequest): PreparedRequest {
  const { headers, body, ...rest } = typeof request === 'string' ? { url: request } : request;
  if (body === undefined || body === null) return { ...rest, headers: { ...headers } };
  if (body instanceof FormData) return { ...rest, headers: { ...headers }, body };
  return { ...rest, headers: { 'content-type': 'application/json', ...headers }, body: writeJson(body) };
}

/** Sends one request. Returns every failure as a value and never throws. */
export async function sendRequest(request: PreparedRequest, options: SendOptions): Promise<ApiResult> {
  const { baseUrl, prepareHeaders, onHead, ...rest } = options;
  let response: Response | undefined;
  try {
    const answer = await exchange(baseUrl + pathWithParams(request), {
      ...rest,
      method: request.method ?? 'GET',
      headers: requestHeaders(request, prepareHeaders),
      body: request.body,
      size: request.size,
      onHead: (head) => {
        response = head;
        noteServiceTime(head.headers.get('date'));
        onHead?.(head);
      },
    });
    return readAnswer(answer, request);
  } catch (failure) {
    const { part, isLate } = failure as Partial<LostAnswerError>;
    if (part && request.answer !== 'bytes' && !options.signal?.aborted && isWholeRecord(part)) {
      return readAnswer(part, request);
    }
    // The headers may have arrived before the failure, and a cookie with them.
    const meta = response && { response };
    return isLate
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

/** A record that can be read has arrived whole. Only the sign that nothing follows is missing. */
function isWholeRecord({ getText }: Answer): boolean {
  try {
    return JSON.parse(getText()) instanceof Object;
  } catch {
    return false;
  }
}

function readAnswer({ head, bytes, getText }: Answer, { answer }: ApiRequest): ApiResult {
  const meta = { response: head };
  if (head.ok && answer === 'bytes') return { data: bytes, meta };
  const text = getText();
  if (head.ok) {
    const data: unknown = text === '' ? null : JSON.parse(text);
    if (data === null && answer !== 'status') throw new Error('The answer is empty');
    return { data, meta };
  }
  return { error: { status: head.status, ...readErrorBody(text) }, meta };
}
