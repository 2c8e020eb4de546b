import { formatFileSize } from '@/attachments/fileSizes';
import type { AttachmentStatus } from '@/attachments/types';

/** The size of a file; while it comes, also how much of it is there. */
export function getSizeText(size: number, status: AttachmentStatus): string {
  const total = formatFileSize(size);
  if (status.state !== 'downloading' || status.progress === null || !(size > 0)) return total;
  return `${formatFileSize(Math.max(1, Math.round(status.progress * size)))} / ${total}`;
}
