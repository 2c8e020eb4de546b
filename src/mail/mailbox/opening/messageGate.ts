import type { ReaderRouteParams } from '@/mail/routeParams';
import { isExpiredEncryptionMessage } from '@/ui/dates';
import type { EmailListItem } from '../rows/emailListItem';

/** What stands between a tap and the message. */
export type MessageGate = 'expired' | 'v2v' | 'password' | 'none';

export function getMessageGate({ encrypted, encryptionType, encryptedContent }: EmailListItem): MessageGate {
  if (encryptedContent?.expiredAt && isExpiredEncryptionMessage(encryptedContent.expiredAt)) return 'expired';
  if (encrypted && (encryptionType === 'v2v' || encryptionType === 'password')) return encryptionType;
  return 'none';
}

/** A thread of more than one message opens as a whole. */
export function getReaderParams({
  id,
  mailboxId,
  threadId,
  threadSize = 1,
}: EmailListItem): ReaderRouteParams {
  return { emailId: id, mailboxId, ...(threadId && threadSize > 1 && { threadId, isThread: true }) };
}
