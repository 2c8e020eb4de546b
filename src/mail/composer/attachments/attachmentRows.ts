/*
 * Turns a composer attachment into a row of the attachments panel, with a line for type and size
 * and a preview address for pictures.
 */
import { getFileExtension, toFileUri } from '@/attachments/fileNames';
import { getAttachmentKind } from '@/attachments/fileTypes';
import type { AttachmentsPanelItem } from '@/attachments/panel/types';
import type { ComposerAttachment } from '@/mail/outbox/types';
import { formatBytes } from './formatBytes';

/** Only files on this device have a preview. The browser gives a picked file a `blob:` address. */
function getThumbnailUri({ filename, type, uri }: ComposerAttachment): string | undefined {
  if (getAttachmentKind(filename, type) !== 'image') return undefined;
  if (/^(file:\/\/|blob:)/.test(uri)) return uri;
  return uri.startsWith('/') ? toFileUri(uri) : undefined;
}

export function toAttachmentRow(attachment: ComposerAttachment): AttachmentsPanelItem {
  const { id, filename, size } = attachment;
  // Empty for `.profile`; the filter below then drops the separator too.
  const extension = getFileExtension(filename).toUpperCase();
  return {
    id,
    name: filename,
    meta: [extension, formatBytes(size)].filter(Boolean).join(' · '),
    thumbnailUri: getThumbnailUri(attachment),
  };
}
