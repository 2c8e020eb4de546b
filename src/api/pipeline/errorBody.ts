import type { ApiError, ApiErrorData } from '../types';

/** Names of status codes, which proxies and frameworks send as the text of an error. */
const STATUS_NAMES = new Set([
  ...['bad request', 'forbidden', 'not found', 'conflict', 'gone', 'unprocessable entity'],
  ...['internal server error', 'bad gateway', 'service unavailable', 'gateway timeout', 'gateway time-out'],
]);

const isStatusName = (text: unknown): boolean =>
  typeof text === 'string' && STATUS_NAMES.has(text.trim().toLowerCase());

/** Reads the body of an error. A proxy may answer with a web page instead of the service's record. */
export function readErrorBody(text: string): Pick<ApiError, 'data' | 'error'> {
  try {
    const body: unknown = JSON.parse(text);
    if (typeof body === 'string') return { error: body };
    if (typeof body === 'object' && body !== null) return { data: keepMessages(body) };
  } catch {
    // Not JSON: the text itself is used.
  }
  return text === '' ? {} : { error: text };
}

/** Drops texts that only name the status: screens would show them instead of their own. */
function keepMessages(data: ApiErrorData): ApiErrorData {
  const { error, message, ...rest } = data;
  return {
    ...rest,
    ...(error !== undefined && !isStatusName(error) && { error }),
    ...(message !== undefined && !isStatusName(message) && { message }),
  };
}
