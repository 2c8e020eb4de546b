import type { Ref } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { useAppDispatch } from '@/store/hooks';
import { showSuccessToast } from '@/ui/toasts';
import { renameFolder } from '../folders/folderChanges';
import { FolderNameForm, type FolderNameFormHandle } from './FolderNameForm';

interface RenameFolderSheetProps {
  ref?: Ref<FolderNameFormHandle>;
  folder: { id: string; name: string };
  onClose: () => void;
}

export function RenameFolderSheet({ ref, folder, onClose }: RenameFolderSheetProps) {
  const dispatch = useAppDispatch();
  return (
    <FolderNameForm
      ref={ref}
      title="Rename folder"
      cancelLabel="Cancel folder rename"
      saveLabel="Save folder name"
      failureText="Failed to rename folder. Please try again."
      folder={folder}
      onSave={async (name) => {
        const account = guardAccount();
        const refusal = await dispatch(renameFolder(folder.id, name));
        if (!refusal && account.isCurrent()) showSuccessToast('Folder renamed successfully');
        return refusal;
      }}
      onClose={onClose}
    />
  );
}
