import type { ApiError, ApiErrorData } from '@/api/types';

/** What a way station or a framework writes when it has nothing to say: the name of the status. */
const STATUS_NAMES = new Set([
  ...['bad request', 'forbidden', 'not found', 'conflict', 'gone', 'unprocessable entity'],
  ...['internal server error', 'bad gateway', 'service unavailable', 'gateway timeout', 'gateway time-out'],
]);

const isStatusName = (text: unknown): boolean =>
  typeof text === 'string' && STATUS_NAMES.has(text.trim().toLowerCase());

/** A proxy may answer with a page instead of the service's record; the status still counts. */
export function readErrorBody(text: string): Pick<ApiError, 'data' | 'error'> {
  try {
    const body: unknown = JSON.parse(text);
    if (typeof body === 'string') return { error: body };
    if (typeof body === 'object' && body !== null) return { data: keepMessages(body) };
  } catch {
    // Not JSON: the text itself is all there is.
  }
  return text === '' ? {} : { error: text };
}

/** The texts are shown to the user. The name of a status would take the place of the screen's own words. */
function keepMessages(data: ApiErrorData): ApiErrorData {
  const { error, message, ...rest } = data;
  return {
    ...rest,
    ...(error !== undefined && !isStatusName(error) && { error }),
    ...(message !== undefined && !isStatusName(message) && { message }),
  };
}
