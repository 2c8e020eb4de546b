import type { ApiError } from '@/api/types';

/** Why a message could not be loaded. */
export interface LoadFailure {
  text: string;
  /** The message is no longer in its folder, so another attempt is useless. */
  isGone: boolean;
}

const GONE = 'This message is no longer in its folder. It may have been deleted or moved on another device.';
const OFFLINE = 'You are offline. This message opens as soon as you are connected again.';
const FAILED = 'This message could not be loaded. Another attempt follows in a moment.';

/** Null while the message may still arrive. */
export function explainFailure(error: Partial<ApiError> | undefined, isOnline: boolean): LoadFailure | null {
  if (error?.status === 404) return { text: GONE, isGone: true };
  if (!isOnline) return { text: OFFLINE, isGone: false };
  return error ? { text: FAILED, isGone: false } : null;
}
