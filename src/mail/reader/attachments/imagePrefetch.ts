import { prefetchAttachmentFile } from '@/attachments/cache';
import { getAttachmentKind } from '@/attachments/fileTypes';
import type { AttachmentAuth } from '@/attachments/types';
import type { MessageAttachment } from '@/mail/lists/types';
import type { MessagePlace } from './types';

/** What takes longer is fetched when it is asked for. */
const IMAGE_PREFETCH_MAX_BYTES = 5 * 1024 * 1024;

const DEFAULT_NAME = 'attachment';

export const isPrefetchableImage = ({ content, size, filename, contentType }: MessageAttachment): boolean =>
  !content &&
  size > 0 &&
  size <= IMAGE_PREFETCH_MAX_BYTES &&
  getAttachmentKind(filename || DEFAULT_NAME, contentType) === 'image';

/** Fetches the pictures of a message before anybody opens them. Returns the cancellation. */
export function prefetchMessageImages(
  place: MessagePlace,
  attachments: readonly MessageAttachment[],
  auth: AttachmentAuth,
): () => void {
  const tasks = attachments
    .filter(isPrefetchableImage)
    .map(({ id, filename, contentType, size }) =>
      prefetchAttachmentFile(
        { ...place, attachmentId: id, fileName: filename || DEFAULT_NAME, contentType, size },
        auth,
      ),
    );
  return () => {
    for (const task of tasks) task.cancel();
  };
}
