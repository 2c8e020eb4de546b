/*
 * Lets the user give an existing folder a new name: the shared name form collects the text, saving
 * dispatches the rename, and a successful outcome is told in a toast.
 */
import type { Ref } from 'react';
import { tellEnd } from '@/api/changes';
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
      whether="the folder was renamed"
      onSave={async (name) => {
        const end = await dispatch(renameFolder(folder.id, name));
        tellEnd(end, { done: () => showSuccessToast('Folder renamed successfully') });
        // The form waits for this promise and gets the same outcome that tellEnd got, so dropping
        // the return would hide the result from it.
        return end;
      }}
      onClose={onClose}
    />
  );
}
