import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import { isMailboxNotEmptyApiError } from '../../folders/folderNames';
import { deleteFolder } from './folderChanges';

export type FolderDeletion = 'success' | 'not_empty' | 'error';

const reportSuccess = () => showSuccessToast('Folder is deleted successfully');

/** Deletes a folder and tells the user how it went. */
export function useDeleteMailboxFolder() {
  const dispatch = useAppDispatch();
  const isRunning = useRef(false);
  const [isDeleting, setIsDeleting] = useState(false);

  /** "not_empty": nothing was said yet, the user can choose a folder for the mail. A second call meanwhile fails. */
  const tryDelete = useStableCallback(async (id: string): Promise<FolderDeletion> => {
    if (isRunning.current) return 'error';
    const account = guardAccount();
    isRunning.current = true;
    setIsDeleting(true);
    const refusal = await dispatch(deleteFolder(id));
    isRunning.current = false;
    setIsDeleting(false);
    if (!account.isCurrent()) return 'error';
    if (isMailboxNotEmptyApiError(refusal)) return 'not_empty';
    if (refusal) showErrorToast('Failed to delete folder. Please try again.');
    else reportSuccess();
    return refusal ? 'error' : 'success';
  });

  /** Rejects with the service's refusal, for the sheet that asked to show. */
  const moveAndDelete = useStableCallback(async (id: string, moveTo: string): Promise<void> => {
    const account = guardAccount();
    const refusal = await dispatch(deleteFolder(id, moveTo));
    if (refusal) throw refusal;
    if (account.isCurrent()) reportSuccess();
  });

  return { tryDelete, moveAndDelete, isDeleting };
}
