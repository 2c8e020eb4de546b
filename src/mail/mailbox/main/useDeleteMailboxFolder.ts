import { useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { mailboxApi } from '@/api/layers/mailboxApi';
import type { ApiError } from '@/api/types';
import { useAppDispatch } from '@/app/storeHooks';
import type { AppThunk } from '@/app/storeState';
import { findMailboxByType } from '@/mail/store/folderModel';
import { isMailboxNotEmptyApiError } from '@/mail/store/folderNames';
import { mailboxActions } from '@/mail/store/mailboxSlice';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';

/** Its mail goes to `moveTo`; without that the service deletes only an empty folder. Resolves to the service's refusal. */
const deleteFolder =
  (id: string, moveTo?: string): AppThunk<Promise<ApiError | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(
      mailboxApi.endpoints.deleteMailbox.initiate({ id, moveTo }, { track: false }),
    );
    if (error) return error as ApiError;
    if (!guard.isCurrent()) return null;

    const { data, selected } = getState().mailbox;
    const next = moveTo ? data.find((folder) => folder.id === moveTo) : findMailboxByType(data, 'inbox');
    if (selected?.id === id && next) dispatch(mailboxActions.setSelected(next));
    dispatch(mailboxActions.setData(data.filter((folder) => folder.id !== id)));
    showSuccessToast('Folder is deleted successfully');
    // The folder is gone whether or not the new list arrives.
    await dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
    return null;
  };

export type FolderDeletion = 'success' | 'not_empty' | 'error';

/** Deletes a folder and tells the user. Whoever was looking at it is taken to another one. */
export function useDeleteMailboxFolder() {
  const dispatch = useAppDispatch();
  const isRunning = useRef(false);
  const [isDeleting, setIsDeleting] = useState(false);

  /** "not_empty": nothing was said yet, the user can choose a folder for the mail. A second call meanwhile fails. */
  const tryDelete = useStableCallback(async (id: string): Promise<FolderDeletion> => {
    if (isRunning.current) return 'error';
    isRunning.current = true;
    setIsDeleting(true);
    const refusal = await dispatch(deleteFolder(id));
    isRunning.current = false;
    setIsDeleting(false);
    if (!refusal) return 'success';
    if (isMailboxNotEmptyApiError(refusal)) return 'not_empty';
    showErrorToast('Failed to delete folder. Please try again.');
    return 'error';
  });

  /** Rejects with the service's refusal, for the sheet that asked to show. */
  const moveAndDelete = useStableCallback(async (id: string, moveTo: string): Promise<void> => {
    const refusal = await dispatch(deleteFolder(id, moveTo));
    if (refusal) throw refusal;
  });

  return { tryDelete, moveAndDelete, isDeleting };
}
