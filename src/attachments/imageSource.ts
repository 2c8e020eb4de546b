import { type AttachmentRequest, buildAttachmentRequest, buildAttachmentUrl } from './attachmentRequest';
import { getNameEnding, isImageFile } from './fileTypes';
import type { AttachmentAuth, AttachmentRef } from './types';

/** What has none of these is tried as a JPEG. */
const IMAGE_ENDINGS = new Set(['bmp', 'gif', 'heic', 'heif', 'png', 'webp']);

export function createImageDataUrl(base64: string, fileName: string, mimeType?: string): string {
  const ending = getNameEnding(fileName);
  const type = mimeType?.startsWith('image/')
    ? mimeType
    : `image/${IMAGE_ENDINGS.has(ending) ? ending : 'jpeg'}`;
  return `data:${type};base64,${base64}`;
}

interface ListedAttachment {
  id: AttachmentRef['attachmentId'];
  filename?: string;
  fileName?: string;
  contentType?: string;
  content?: string;
}

/** Where an image view finds the picture: in the record itself when that carries it, else at the service. */
export function getImageSourceForImageView(
  attachment: ListedAttachment,
  mailboxId: AttachmentRef['mailboxId'],
  messageId: AttachmentRef['messageId'],
  auth?: AttachmentAuth,
): AttachmentRequest & { title: string } {
  const title = attachment.filename || attachment.fileName || '';
  const { content, contentType } = attachment;
  if (content && isImageFile(title, contentType)) {
    return { uri: createImageDataUrl(content, title, contentType), title };
  }
  const url = buildAttachmentUrl(mailboxId, messageId, attachment.id);
  return { ...buildAttachmentRequest(url, auth), title };
}
