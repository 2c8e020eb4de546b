/*
 * Gives FolderNameForm the texts for a new folder and saves by dispatching createFolder, whose
 * promise the form waits for. No folder is passed, so the field starts empty.
 */
import type { Ref } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { createFolder } from '../folders/folderChanges';
import { FolderNameForm, type FolderNameFormHandle } from './FolderNameForm';

interface CreateFolderSheetProps {
  /**
   * Handed on to the form, so that the surrounding sheet can focus the field.
   */
  ref?: Ref<FolderNameFormHandle>;
  onClose: () => void;
}

export function CreateFolderSheet({ ref, onClose }: CreateFolderSheetProps) {
  const dispatch = useAppDispatch();
  return (
    <FolderNameForm
      ref={ref}
      title="New folder"
      cancelLabel="Cancel folder creation"
      saveLabel="Save folder"
      failureText="Failed to create folder. Please try again."
      whether="the folder was created"
      onSave={(name) => dispatch(createFolder(name))}
      onClose={onClose}
    />
  );
}
