import type { ApiError } from './types';

export const OUTAGE_TEXT = 'Error occurred. Please try again later.';

export const isConnectionError = ({ status }: Partial<ApiError>): boolean =>
  status === 'FETCH_ERROR' || status === 'TIMEOUT_ERROR';

/**
 * The service or the network is out of order, so the service has not judged the user's input. An error without a status
 * never left the device.
 */
export const isOutage = ({ status }: Partial<ApiError>): boolean =>
  typeof status !== 'number' || status >= 500;
