import { useRef, useState } from 'react';
import { type TellUnknown, waitForEnd } from '@/api/changes';
import { isMailboxNotEmptyApiError } from '@/mail/folders/folderNames';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { deleteFolder } from './folderChanges';

type FolderDeletion = 'success' | 'not_empty' | 'error';

const reportSuccess = () => showSuccessToast('Folder is deleted successfully');

const tellUnknown: TellUnknown = (say) => showInfoToast(say('the folder was deleted'));

/** Deletes a folder and tells the user how it went. */
export function useDeleteMailboxFolder() {
  const dispatch = useAppDispatch();
  /** The ids of the folders that are being deleted. */
  const running = useRef(new Set<string>()).current;
  const [isDeleting, setIsDeleting] = useState(false);

  /**
   * With "not_empty" no toast appears: the caller lets the user choose a folder for the mail. While the folder is being
   * deleted, another call for it returns "error".
   */
  const tryDelete = useStableCallback(async (id: string): Promise<FolderDeletion> => {
    if (running.has(id)) return 'error';
    running.add(id);
    setIsDeleting(true);
    const end = await waitForEnd(dispatch(deleteFolder(id)), tellUnknown);
    running.delete(id);
    setIsDeleting(running.size > 0);
    if (end.kind === 'failed') {
      if (isMailboxNotEmptyApiError(end.error)) return 'not_empty';
      showErrorToast('Failed to delete folder. Please try again.');
    }
    if (end.kind === 'done') reportSuccess();
    return end.kind === 'done' ? 'success' : 'error';
  });

  /** Rejects with the service's error, which the sheet shows. */
  const moveAndDelete = useStableCallback(async (id: string, moveTo: string): Promise<void> => {
    const end = await waitForEnd(dispatch(deleteFolder(id, moveTo)), tellUnknown);
    if (end.kind === 'failed') throw end.error;
    if (end.kind === 'done') reportSuccess();
  });

  return { tryDelete, moveAndDelete, isDeleting };
}
