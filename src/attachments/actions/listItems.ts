import { formatFileSize } from '../fileSizes';
import { isImageFile } from '../fileTypes';
import type { AttachmentRef } from '../types';

/** An attachment as the reader lists it. */
export interface AttachmentListItem {
  id: AttachmentRef['attachmentId'];
  /** The name as the service sent it. */
  fileName?: string;
  /** The same name: some callers read this property. */
  filename?: string;
  size?: number;
  /** The size as shown to the user. */
  fileSize: string;
  contentType?: string;
  /** The file in base64, if the message contains it. */
  content?: string;
  fileType?: string;
}

/** A message with all its listed files. The image viewer shows its pictures as pages. */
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

/** The id under which the thumbnails are registered, so that the viewer can open from them. */
export const getImageViewerTriggerId = (
  message: Pick<MessageAttachmentContext, 'mailboxId' | 'messageId'>,
): string => `attachment-viewer:${message.mailboxId}/${message.messageId}`;
