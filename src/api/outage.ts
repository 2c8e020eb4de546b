import type { ApiError } from './types';

/** What screens say of it. */
export const OUTAGE_TEXT = 'Error occurred. Please try again later.';

export const isConnectionError = ({ status }: Partial<ApiError>): boolean =>
  status === 'FETCH_ERROR' || status === 'TIMEOUT_ERROR';

/**
 * The service, or the way to it, is out of order: nothing that the user typed was judged. A failure without a status
 * never left the device.
 */
export const isOutage = ({ status }: Partial<ApiError>): boolean =>
  typeof status !== 'number' || status >= 500;
