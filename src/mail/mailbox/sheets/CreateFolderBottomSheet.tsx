/*
 * Presents the form for a new folder as a sheet of full height, and closes that sheet by its name
 * when the form is done or cancelled.
 */
import { useRef } from 'react';
import { BottomSheetComponent, dismissSheet } from '@/ui/sheets';
import { CreateFolderSheet } from './CreateFolderSheet';
import type { FolderNameFormHandle } from './FolderNameForm';

export const FULL_HEIGHT = [1];

interface CreateFolderBottomSheetProps {
  name: string;
  backgroundColor: string;
}

/** The sheet in which the user creates a folder. */
export function CreateFolderBottomSheet({ name, backgroundColor }: CreateFolderBottomSheetProps) {
  // Reaches through CreateFolderSheet to the form, so the field gets the focus only once the sheet
  // is presented.
  const form = useRef<FolderNameFormHandle>(null);
  return (
    <BottomSheetComponent
      name={name}
      detents={FULL_HEIGHT}
      cornerRadius={24}
      grabber={false}
      backgroundColor={backgroundColor}
      accessibilityLabel="New folder"
      onDidPresent={() => form.current?.focus()}
    >
      <CreateFolderSheet ref={form} onClose={() => void dismissSheet(name)} />
    </BottomSheetComponent>
  );
}
