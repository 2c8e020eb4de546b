import { formatFileSize } from '@/attachments/fileSizes';
import type { AttachmentStatus } from '@/attachments/types';

/** The size of a file. During a download it also shows how much has arrived. */
export function getSizeText(size: number, status: AttachmentStatus): string {
  const total = formatFileSize(size);
  if (status.state !== 'downloading' || status.progress === null || !(size > 0)) return total;
  return `${formatFileSize(Math.max(1, Math.round(status.progress * size)))} / ${total}`;
}
