import { useState } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { useStableCallback } from '@/ui/hooks';
import { dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { useDeleteMailboxFolder } from './useDeleteMailboxFolder';

interface FolderDeletion {
  folderId: string;
  /** The folder that takes the deleted folder's mail. */
  targetId: string | null;
}

/**
 * Deletes an empty folder at once. For any other, one sheet asks what happens to its mail, and a second one lets the
 * user choose a folder for it.
 */
export function useFolderDeletionSheets() {
  const { tryDelete, moveAndDelete } = useDeleteMailboxFolder();
  const [deletion, setDeletion] = useState<FolderDeletion | null>(null);

  const deleteFolder = useStableCallback(async (folderId: string) => {
    if ((await tryDelete(folderId)) !== 'not_empty') return;
    setDeletion({ folderId, targetId: null });
    await presentSheet(SheetName.FolderScreenDelete);
  });
  const chooseTarget = async () => {
    await dismissSheet(SheetName.FolderScreenDelete);
    await presentSheet(SheetName.FolderScreenMoveToDelete);
  };
  const setTarget = async ({ id: targetId }: MailboxRecord) => {
    if (deletion) setDeletion({ ...deletion, targetId });
    await dismissSheet(SheetName.FolderScreenMoveToDelete);
    await presentSheet(SheetName.FolderScreenDelete);
  };
  const close = async () => {
    await dismissSheet(SheetName.FolderScreenDelete);
    setDeletion(null);
  };
  return { deletion, deleteFolder, moveAndDelete, chooseTarget, setTarget, close };
}

export type FolderDeletionSteps = ReturnType<typeof useFolderDeletionSheets>;
