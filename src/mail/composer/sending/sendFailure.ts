/*
 * Chooses the text for a failed send: a sensitive refusal comes first, then a full mailbox, and
 * anything else gets the caller's fallback.
 */
import { describeSensitiveFailure } from '@/api/identity';
import type { ApiError } from '@/api/types';

export const STORAGE_LIMIT_EXCEEDED_CODE = 'StorageLimitExceeded';
export const SEND_STORAGE_LIMIT_MESSAGE =
  'Storage is full, sending is unavailable. Delete messages or ask the owner to change the plan.';
export const RECIPIENT_STORAGE_LIMIT_MESSAGE =
  "The recipient's mailbox is full. The reply was not delivered.";

/** What a failed send is called; `fallback` is for whatever has no text of its own. */
export function describeSendFailure(error: unknown, fallback: string, { isV2v = false } = {}): string {
  const refusal = describeSensitiveFailure(error, 'send');
  if (refusal) return refusal;
  // A null or undefined error becomes an empty object, so reading `data` can't throw and the
  // fallback is returned.
  const { data } = (error ?? {}) as Partial<ApiError>;
  if (data?.code !== STORAGE_LIMIT_EXCEEDED_CODE) return fallback;
  return isV2v ? RECIPIENT_STORAGE_LIMIT_MESSAGE : SEND_STORAGE_LIMIT_MESSAGE;
}
