import { describeSensitiveFailure, SensitiveActionError } from '@/api/identity';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';

export const STORAGE_LIMIT_EXCEEDED_CODE = 'StorageLimitExceeded';
export const SEND_STORAGE_LIMIT_MESSAGE =
  'Storage is full, sending is unavailable. Delete messages or ask the owner to change the plan.';
export const RECIPIENT_STORAGE_LIMIT_MESSAGE =
  "The recipient's mailbox is full. The reply was not delivered.";

export const NO_CONNECTION_MESSAGE = 'No connection. Your message is in Drafts.';
export const DOUBLE_MESSAGE = 'This message is already in Sent. Press Send again to send it once more.';

/** The device couldn't reach the service, so the letter has never left. */
const isUnreachable = (error: unknown): boolean =>
  error instanceof SensitiveActionError && error.isUnreachable;

/** What the user is told after a failed send. `fallback` is used if the error has no text of its own. */
export function describeSendFailure(error: unknown, fallback: string, { isV2v = false } = {}): string {
  if (isUnreachable(error)) return NO_CONNECTION_MESSAGE;
  const refusal = describeSensitiveFailure(error, 'send');
  if (refusal) return refusal;
  const { status, data } = (error ?? {}) as Partial<ApiError>;
  // The service's reason may help the user to correct the letter, for example its sender or its files.
  const reason = isOutage({ status }) ? undefined : data?.message || data?.error;
  if (data?.code !== STORAGE_LIMIT_EXCEEDED_CODE) return reason || fallback;
  return isV2v ? RECIPIENT_STORAGE_LIMIT_MESSAGE : SEND_STORAGE_LIMIT_MESSAGE;
}
