import { useCallback, useSyncExternalStore } from 'react';
import type { AttachmentStatus } from '../types';
import { type FileStates, fileStates, getAttachmentStatus } from './statuses';

/**
 * The status of one attachment. The component is drawn again only when it changes. Without an attachment, pass an empty
 * key.
 */
export function useAttachmentStatus(key: string): AttachmentStatus {
  return useSyncExternalStore(
    fileStates.listen,
    useCallback(() => getAttachmentStatus(key), [key]),
  );
}

/** The status of all attachments. The component is drawn again with each change. */
export const useFileStates = (): FileStates => useSyncExternalStore(fileStates.listen, fileStates.get);
