/*
 * Turns the ids of an attachment into its address and the account's data into headers.
 * `buildAttachmentRequest` joins the two and leaves `headers` out altogether when there is nothing
 * to send.
 */
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { API_BASE_URL } from '@/deployment/environment';
import type { AttachmentAuth, AttachmentRef } from './types';

export interface AttachmentRequest {
  uri: string;
  headers?: Record<string, string>;
}

export const buildAttachmentUrl = (
  mailboxId: AttachmentRef['mailboxId'],
  messageId: AttachmentRef['messageId'],
  attachmentId: AttachmentRef['attachmentId'],
): string => `${API_BASE_URL}/mailboxes/${mailboxId}/messages/${messageId}/attachments/${attachmentId}`;

/** Returns undefined without an account. The URL itself never contains credentials. */
export function buildAuthHeaders(auth?: AttachmentAuth): Record<string, string> | undefined {
  // Spreading a missing, null or empty value adds no key. With both a user id and an older token,
  // both headers are sent.
  const headers = {
    ...(auth?.activeUserId && { [AUTH_HEADER_ACTIVE_USER_ID]: auth.activeUserId }),
    ...(auth?.legacyToken && { Authorization: `Bearer ${auth.legacyToken}` }),
  };
  return Object.keys(headers).length > 0 ? headers : undefined;
}

export function buildAttachmentRequest(uri: string, auth?: AttachmentAuth): AttachmentRequest {
  const headers = buildAuthHeaders(auth);
  return headers ? { uri, headers } : { uri };
}
