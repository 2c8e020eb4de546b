import { type AttachmentListItem, toAttachmentListItems } from '@/attachments/actions/listItems';
import { isImageFile } from '@/attachments/fileTypes';
import { prepareMobileMessageHtml } from '@/mail/bodies/messageBody';
import { getMessageKey } from '@/mail/lists/messageList';
import { getSenderName } from '@/mail/people/people';
import type { FullMessage, MessageAttachment, MessageRow } from '@/mail/records';
import { selectInlineAttachmentsToLoad } from '../html/inlineImages';

/** The attachments of one message of the thread. */
export interface ThreadAttachmentGroup {
  key: string;
  mailboxId: string;
  messageId: string;
  senderName: string;
  date: string;
  /** These belong to the open message. */
  isCurrent: boolean;
  /** The message is still being loaded, so its attachments aren't known. */
  loading: boolean;
  attachments: AttachmentListItem[];
}

export interface CurrentAttachments
  extends Pick<ThreadAttachmentGroup, 'mailboxId' | 'messageId' | 'senderName' | 'date'> {
  attachments: readonly MessageAttachment[];
  html: string;
}

/** A message of the thread; 'failed' when it can't be loaded, undefined while it is being loaded. */
export type KnownThreadMessage = FullMessage | 'failed' | undefined;

/** A file without a type may turn out to be something else. Then it must be listed. */
const isCalledPicture = ({ filename, contentType }: MessageAttachment) =>
  contentType.startsWith('image/') || isImageFile(filename, contentType);

/**
 * The attachments to list below a message: all that its text doesn't show. Some mail programs mark every file as part
 * of the text, and some pictures are too large to be shown in it. `html` is null while the text is sealed.
 */
export function listFiles(
  attachments: readonly MessageAttachment[],
  html: string | null,
): readonly MessageAttachment[] {
  const claimed = attachments.filter(({ disposition, cid }) => disposition === 'inline' && cid);
  if (claimed.length === 0) return attachments;
  if (html === null) return attachments.filter((attachment) => !claimed.includes(attachment));
  const named = attachments.filter(({ id }) => html.includes(`attachment:${id}`));
  const { toLoad } = selectInlineAttachmentsToLoad({
    attachments,
    inlineAttachmentIds: named.map(({ id }) => id),
  });
  const isShown = (attachment: MessageAttachment) =>
    (toLoad.includes(attachment) && isCalledPicture(attachment)) ||
    (Boolean(attachment.content) && named.includes(attachment));
  return attachments.filter((attachment) => !claimed.includes(attachment) || !isShown(attachment));
}

const getTime = ({ date }: ThreadAttachmentGroup) => Date.parse(date) || 0;

/**
 * Lists the open message's attachments first, then those of the others, newest first. Pictures shown in a text are left
 * out.
 */
export function buildAttachmentGroups(
  current: CurrentAttachments | null,
  rows: readonly MessageRow[],
  known: readonly KnownThreadMessage[],
): ThreadAttachmentGroup[] {
  const own: ThreadAttachmentGroup[] = [];
  const ownFiles = current ? listFiles(current.attachments, current.html) : [];
  if (current && ownFiles.length > 0) {
    const { mailboxId, messageId, senderName, date } = current;
    const key = getMessageKey(mailboxId, messageId);
    own.push({
      key,
      mailboxId,
      messageId,
      senderName,
      date,
      isCurrent: true,
      loading: false,
      attachments: toAttachmentListItems(ownFiles),
    });
  }
  const others = rows.flatMap<ThreadAttachmentGroup>(({ mailbox, id, from, idate, date }, index) => {
    const message = known[index];
    if (message === 'failed') return [];
    const html = message?.encryptionType ? null : prepareMobileMessageHtml(message?.html);
    const listed = listFiles(message?.attachments ?? [], html);
    if (message && listed.length === 0) return [];
    return {
      key: getMessageKey(mailbox, id),
      mailboxId: mailbox,
      messageId: String(id),
      senderName: getSenderName(from ?? {}) || 'Unknown sender',
      date: idate || date,
      isCurrent: false,
      loading: !message,
      attachments: toAttachmentListItems(listed),
    };
  });
  return [...own, ...others.sort((a, b) => getTime(b) - getTime(a))];
}
