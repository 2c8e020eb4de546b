import { formatFileSize } from '@/attachments/fileSizes';
import { isImageFile } from '@/attachments/fileTypes';
import type { AttachmentRef } from '@/attachments/types';

/** An attachment as the reader lists it. */
export interface AttachmentListItem {
  id: AttachmentRef['attachmentId'];
  /** As the service sent it. */
  fileName?: string;
  /** The same again. */
  filename?: string;
  size?: number;
  /** For reading. */
  fileSize: string;
  contentType?: string;
  /** Base64, when the message carries the file. */
  content?: string;
  fileType?: string;
}

/** A message with all that is listed for it: an opened picture is one page among them. */
export interface MessageAttachmentContext {
  mailboxId: AttachmentRef['mailboxId'];
  messageId: string;
  attachments: readonly AttachmentListItem[];
}

interface AttachmentRecord {
  id: AttachmentRef['attachmentId'];
  filename?: string;
  size?: number;
  contentType?: string;
  content?: string;
}

interface MessageRecord {
  id: number | string;
  mailbox: AttachmentRef['mailboxId'];
  attachments?: readonly AttachmentRecord[];
}

export const toAttachmentListItems = (attachments: readonly AttachmentRecord[] = []): AttachmentListItem[] =>
  attachments.map(({ id, filename, size, contentType, content }) => ({
    id,
    fileName: filename,
    filename,
    size,
    fileSize: formatFileSize(size),
    contentType,
    content,
  }));

export const toMessageAttachmentContext = (message: MessageRecord): MessageAttachmentContext => ({
  mailboxId: message.mailbox,
  messageId: String(message.id),
  attachments: toAttachmentListItems(message.attachments),
});

export const getDisplayName = ({ fileName, filename }: AttachmentListItem): string =>
  fileName || filename || 'attachment';

export const toAttachmentRef = (
  { mailboxId, messageId }: Pick<MessageAttachmentContext, 'mailboxId' | 'messageId'>,
  item: AttachmentListItem,
): AttachmentRef => ({
  mailboxId,
  messageId,
  attachmentId: item.id,
  fileName: getDisplayName(item),
  contentType: item.contentType,
  size: item.size,
  content: item.content,
});

/** The pages of the image viewer, in their order. */
export const getViewerImages = (items: readonly AttachmentListItem[]): AttachmentListItem[] =>
  items.filter((item) => isImageFile(getDisplayName(item), item.contentType));

/** Under it and a page's index a thumbnail is known, so that the viewer can open out of it. */
export const getImageViewerTriggerId = (
  message: Pick<MessageAttachmentContext, 'mailboxId' | 'messageId'>,
): string => `attachment-viewer:${message.mailboxId}/${message.messageId}`;
