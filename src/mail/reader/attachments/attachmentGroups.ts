import { type AttachmentListItem, toAttachmentListItems } from '@/attachments/actions/listItems';
import type { FullMessage, MessageAttachment, MessageRow } from '@/mail/records';
import { getMessageKey } from '../../lists/messageList';

/** The attachments of one message, in the list of the whole thread's. */
export interface ThreadAttachmentGroup {
  key: string;
  mailboxId: string;
  messageId: string;
  senderName: string;
  date: string;
  /** Of the open message. */
  isCurrent: boolean;
  /** The message with its list is still on its way. */
  loading: boolean;
  attachments: AttachmentListItem[];
}

export interface CurrentAttachments
  extends Pick<ThreadAttachmentGroup, 'mailboxId' | 'messageId' | 'senderName' | 'date'> {
  attachments: readonly MessageAttachment[];
}

/** What is known of a message of the thread: itself, that it can't be had, or nothing yet. */
export type KnownThreadMessage = FullMessage | 'failed' | undefined;

/** It is a picture of the letter's text. */
export const isInText = ({ disposition, cid }: MessageAttachment) => disposition === 'inline' && Boolean(cid);

/** With the marks that only the list of the open message has. */
export const toOpenMessageItems = (attachments: readonly MessageAttachment[]): AttachmentListItem[] =>
  toAttachmentListItems(attachments).map((item, index) => ({
    ...item,
    inline: isInText(attachments[index]!),
  }));

const getTime = ({ date }: ThreadAttachmentGroup) => Date.parse(date) || 0;

/** The open message's attachments come first, then those of the others, newest first. Pictures in a text are none. */
export function buildAttachmentGroups(
  current: CurrentAttachments | null,
  rows: readonly MessageRow[],
  known: readonly KnownThreadMessage[],
): ThreadAttachmentGroup[] {
  const own: ThreadAttachmentGroup[] = [];
  if (current?.attachments.some((attachment) => !isInText(attachment))) {
    const { mailboxId, messageId, senderName, date } = current;
    const attachments = toOpenMessageItems(current.attachments).filter(({ inline }) => !inline);
    const key = getMessageKey(mailboxId, messageId);
    own.push({
      ...{ key, mailboxId, messageId, senderName, date },
      isCurrent: true,
      loading: false,
      attachments,
    });
  }
  const others = rows.flatMap<ThreadAttachmentGroup>(({ mailbox, id, from, idate, date }, index) => {
    const message = known[index];
    if (message === 'failed') return [];
    const listed = (message?.attachments ?? []).filter((attachment) => !isInText(attachment));
    if (message && listed.length === 0) return [];
    return {
      key: getMessageKey(mailbox, id),
      mailboxId: mailbox,
      messageId: String(id),
      senderName: from?.name || from?.address || 'Unknown sender',
      date: idate || date,
      isCurrent: false,
      loading: !message,
      attachments: toAttachmentListItems(listed),
    };
  });
  return [...own, ...others.sort((a, b) => getTime(b) - getTime(a))];
}
