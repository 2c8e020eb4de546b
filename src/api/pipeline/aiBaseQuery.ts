import type { BaseQueryFn } from '@reduxjs/toolkit/query';
import { AI_BASE_URL } from '@/deployment/environment';
import { ensureFreshSession, repeatIfExpired } from '../session';
import type { ApiError } from '../types';
import { getStoreAccess, logFailure } from './apiBaseQuery';
import { applyAuthHeaders } from './authHeaders';
import { type ApiMeta, type ApiRequest, prepareRequest, sendRequest } from './request';
import { captureRequestOwner } from './requestOwner';

/** The service writes a text or reads it aloud while the request waits. */
export const AI_TIMEOUT_MS = 90_000;

export const createAiApiBaseQuery: BaseQueryFn<
  string | ApiRequest,
  unknown,
  ApiError,
  unknown,
  ApiMeta
> = async (args, api) => {
  const request = prepareRequest(args);
  const owner = captureRequestOwner(getStoreAccess(api));
  await ensureFreshSession(owner.getCredentials().activeUserId);
  const send = () =>
    sendRequest(request, {
      baseUrl: AI_BASE_URL,
      prepareHeaders: (headers) => applyAuthHeaders(headers, owner.getCredentials()),
      signal: api.signal,
      patienceMs: AI_TIMEOUT_MS,
    });
  const result = await send();
  if (!result.error) return result;
  logFailure('AI API Error:', request, result.error);
  // The session may have expired if the user has made no request for an hour. Without a second try, the letter would
  // not be checked.
  return repeatIfExpired(result, result.error.status, owner.recoverSession, send);
};
