import { useCallback, useSyncExternalStore } from 'react';
import type { AttachmentStatus } from '@/attachments/types';
import { type FileStates, fileStates, getAttachmentStatus } from './statuses';

/** Draws anew only when this attachment changes. Whoever has no key yet follows the empty text. */
export function useAttachmentStatus(key: string): AttachmentStatus {
  return useSyncExternalStore(
    fileStates.listen,
    useCallback(() => getAttachmentStatus(key), [key]),
  );
}

/** Draws anew when any attachment changes. */
export const useFileStates = (): FileStates => useSyncExternalStore(fileStates.listen, fileStates.get);
