import type { ReaderRouteParams } from '@/mail/routeParams';
import { isExpiredEncryptionMessage } from '@/ui/dates';
import type { EmailListItem } from '../rows/emailListItem';

/** What the user has to pass between the tap on a row and the message. */
type MessageGate = 'expired' | 'v2v' | 'password' | 'none';

export function getMessageGate({ encrypted, encryptionType, encryptedContent }: EmailListItem): MessageGate {
  if (encryptedContent?.expiredAt && isExpiredEncryptionMessage(encryptedContent.expiredAt)) return 'expired';
  if (encrypted && (encryptionType === 'v2v' || encryptionType === 'password')) return encryptionType;
  return 'none';
}

/** The reader opens the whole thread if it has more than one message. */
export function getReaderParams({
  id,
  mailboxId,
  threadId,
  threadSize = 1,
}: EmailListItem): ReaderRouteParams {
  return { emailId: id, mailboxId, ...(threadId && threadSize > 1 && { threadId, isThread: true }) };
}
