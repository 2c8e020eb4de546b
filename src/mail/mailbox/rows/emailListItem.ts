import { getCurrentIntro } from '@/mail/bodies/messagePreview';
import type { KnownMessage } from '@/mail/changes/types';
import { getMessageKey } from '@/mail/lists/messageList';
import {
  collectOwnAddresses,
  formatRecipientsSummary,
  formatSenderSummary,
  toPeople,
  toPerson,
} from '@/mail/people/people';
import type { EncryptedContentRef, MessageAttachment, MessageRow, Person } from '@/mail/records';
import { formatMailTime } from '@/ui/dates/mailTime';

/** Folder and message id in one text, as `getMessageKey` writes it: ids are unique only inside a folder. */
export type RowKey = string;

export interface EmailAttachment {
  id: string;
  fileName: string;
  /** The extension of the file's name. */
  fileType: string;
  /** As shown to the user. */
  fileSize: string;
}

/** A message as the list draws it. */
export interface EmailListItem {
  id: string;
  mailboxId: string;
  sender: Person;
  recipients: Person[];
  ccRecipients: Person[];
  bccRecipients: Person[];
  subject: string;
  preview: string;
  time: string;
  displayTime: string;
  recipientsSummary: string;
  senderSummary: string;
  isStarred: boolean;
  isAnswered: boolean;
  isForwarded: boolean;
  isRead: boolean;
  encrypted?: boolean;
  encryptionType?: MessageRow['encryptionType'];
  encryptedContent?: EncryptedContentRef;
  attachments: EmailAttachment[];
  threadSize?: number;
  threadId?: string;
  expiredAt?: string;
  draftIds?: number[];
  /** Set by `buildEmailItems`, with `checkEmailForSuspicious`. */
  isSuspicious: boolean;
}

export const getRowKey = ({ mailboxId, id }: Pick<EmailListItem, 'mailboxId' | 'id'>): RowKey =>
  getMessageKey(mailboxId, id);

/** The item's message, as `mail/changes` needs it. */
export const toKnownMessage = (item: EmailListItem): KnownMessage => ({
  mailbox: item.mailboxId,
  id: Number(item.id),
  thread: item.threadId,
  threadSize: item.threadSize,
  seen: item.isRead,
  flagged: item.isStarred,
  draftIds: item.draftIds,
});

export const toAttachment = ({ id, filename, size }: MessageAttachment): EmailAttachment => ({
  id,
  fileName: filename,
  fileType: filename?.split('.').pop() || 'file',
  fileSize: `${Math.round((size || 0) / 1024)} KB`,
});

/** Returns null for a record without an id, because the list could not tell it from others. */
export function normalizeEmailItem({
  aliases,
  message,
  userAddress,
}: {
  aliases: readonly { address?: string }[];
  message: MessageRow | null | undefined;
  userAddress: string | null | undefined;
}): EmailListItem | null {
  if (!message?.id) return null;
  const { from, to = [], cc = [], bcc = [], encryptionType, encryptedContent } = message;
  const ownAddresses = collectOwnAddresses(userAddress, aliases);
  const isMyAddress =
    Boolean(from?.address) &&
    (from.address === userAddress || aliases.some(({ address }) => address === from.address));
  // The preview of a password message names its sender. A draft has not been sent yet.
  const isUnsent = message.isDraft === true && encryptionType === 'password';
  return {
    id: String(message.id),
    mailboxId: message.mailbox,
    sender: toPerson(from),
    recipients: toPeople(to),
    ccRecipients: toPeople(cc),
    bccRecipients: toPeople(bcc),
    subject: message.subject || '(No subject)',
    preview: isUnsent
      ? 'Encrypted message'
      : getCurrentIntro({ intro: message.intro ?? '', isMyAddress, encryption: encryptionType }),
    time: message.date,
    displayTime: formatMailTime(message.date),
    recipientsSummary: formatRecipientsSummary([...to, ...cc, ...bcc], ownAddresses),
    senderSummary: formatSenderSummary(from, ownAddresses),
    isStarred: message.flagged ?? false,
    isAnswered: message.answered ?? false,
    isForwarded: message.forwarded ?? false,
    isRead: message.seen ?? false,
    encrypted: message.encrypted,
    encryptionType,
    encryptedContent,
    attachments: (message.attachments ?? []).map(toAttachment),
    threadSize: message.threadSize,
    threadId: message.thread,
    expiredAt: encryptedContent?.expiredAt,
    draftIds: message.draftIds,
    isSuspicious: false,
  };
}
