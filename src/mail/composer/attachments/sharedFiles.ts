import { getMimeType } from '@/attachments/fileTypes';
import type { ComposerAttachment } from '@/mail/outbox/types';
import type { SharedFile } from '@/mail/routeParams';
import { fileSystem } from '@/platform/fileSystem';

/** Returns 0 if the size can't be read. Saving or sending the letter then reports that the file is unreadable. */
export async function getFileSizeFromUri(uri: string): Promise<number> {
  try {
    return (await fileSystem.stat(uri)).size;
  } catch {
    return 0;
  }
}

/** Files that another application shared with this one, in the same order. */
export const readSharedFiles = (files: readonly SharedFile[]): Promise<ComposerAttachment[]> =>
  Promise.all(
    files.map(async ({ uri, fileName, size }) => ({
      id: `shared_${Date.now()}_${Math.random().toString(36).slice(2)}`,
      filename: fileName,
      size: size ?? (await getFileSizeFromUri(uri)),
      uri,
      type: getMimeType(fileName),
    })),
  );
