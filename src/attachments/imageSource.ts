/*
 * Builds what an image view needs to show an attachment. A picture whose content came with the
 * record becomes a data URL and needs no request, and everything else gets the service's URL with
 * what `buildAttachmentRequest` adds for the given `auth`.
 */
import { type AttachmentRequest, buildAttachmentRequest, buildAttachmentUrl } from './attachmentRequest';
import { getNameEnding, isImageFile } from './fileTypes';
import type { AttachmentAuth, AttachmentRef } from './types';

/** Files with another extension are loaded as JPEG. */
const IMAGE_ENDINGS = new Set(['bmp', 'gif', 'heic', 'heif', 'png', 'webp']);

export function createImageDataUrl(base64: string, fileName: string, mimeType?: string): string {
  const ending = getNameEnding(fileName);
  // A type that isn't an image type is replaced by one made from the name: "a.png" gives
  // "image/png", while "a.jpg" and a name without an ending give "image/jpeg".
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

/** The source for an image view: the content in the record, or else the service's URL. */
export function getImageSourceForImageView(
  attachment: ListedAttachment,
  mailboxId: AttachmentRef['mailboxId'],
  messageId: AttachmentRef['messageId'],
  auth?: AttachmentAuth,
): AttachmentRequest & { title: string } {
  // An empty `filename` also falls through to `fileName`.
  const title = attachment.filename || attachment.fileName || '';
  const { content, contentType } = attachment;
  // Content that isn't a picture by its name or type isn't put into a data URL.
  if (content && isImageFile(title, contentType)) {
    return { uri: createImageDataUrl(content, title, contentType), title };
  }
  const url = buildAttachmentUrl(mailboxId, messageId, attachment.id);
  return { ...buildAttachmentRequest(url, auth), title };
}
