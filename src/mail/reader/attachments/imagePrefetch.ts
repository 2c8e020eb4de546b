import type { AttachmentListItem } from '@/attachments/actions/listItems';
import { prefetchAttachmentFile } from '@/attachments/cache';
import { getAttachmentKind } from '@/attachments/fileTypes';
import type { AttachmentAuth } from '@/attachments/types';
import type { MessagePlace } from './types';

/** Larger pictures are only fetched when the user opens them. */
const IMAGE_PREFETCH_MAX_BYTES = 5 * 1024 * 1024;

const DEFAULT_NAME = 'attachment';

type ListedAttachment = Pick<AttachmentListItem, 'id' | 'filename' | 'size' | 'contentType' | 'content'>;

export const isPrefetchableImage = ({
  content,
  size = 0,
  filename,
  contentType,
}: Omit<ListedAttachment, 'id'>): boolean =>
  !content &&
  size > 0 &&
  size <= IMAGE_PREFETCH_MAX_BYTES &&
  getAttachmentKind(filename || DEFAULT_NAME, contentType) === 'image';

/**
 * Fetches the pictures among a message's attachments before the user opens them. Returns a function that cancels this.
 */
export function prefetchMessageImages(
  place: MessagePlace,
  attachments: readonly ListedAttachment[],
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
