import { useAppSelector } from '@/app/storeHooks';
import { BottomSheetComponent, dismissSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { DeleteFolderSheet } from '../sheets/DeleteFolderSheet';
import { MoveToFolderSheetContent } from '../sheets/MoveToFolderSheetContent';
import {
  getDeletionTargets,
  getMoveToFolderSheetBackgroundColor,
  MOVE_TO_FOLDER_SHEET_CONTENT_STYLE,
  MOVE_TO_FOLDER_SHEET_DETENTS,
} from '../sheets/moveTargets';
import type { FolderDeletionSteps } from './useFolderDeletion';

const AS_HIGH_AS_CONTENT = ['auto'] as const;

export function FolderDeletionSheets({ steps }: { steps: FolderDeletionSteps }) {
  const { colors, isDark } = useTheme();
  const folders = useAppSelector((state) => state.mailbox.data);
  const { deletion } = steps;
  return (
    <>
      <BottomSheetComponent
        name={SheetName.FolderScreenDelete}
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel="Delete folder"
      >
        {deletion && (
          <DeleteFolderSheet
            target={deletion.target}
            onChooseTarget={steps.chooseTarget}
            onDelete={(targetId) => steps.moveAndDelete(deletion.folderId, targetId)}
            onClose={steps.close}
          />
        )}
      </BottomSheetComponent>
      <BottomSheetComponent
        name={SheetName.FolderScreenMoveToDelete}
        detents={MOVE_TO_FOLDER_SHEET_DETENTS}
        contentStyle={MOVE_TO_FOLDER_SHEET_CONTENT_STYLE}
        backgroundColor={getMoveToFolderSheetBackgroundColor(isDark, colors.bgApp)}
        grabber={false}
        accessibilityLabel="Move to"
      >
        <MoveToFolderSheetContent
          folders={getDeletionTargets(folders, deletion?.folderId)}
          onSelectFolder={steps.setTarget}
          onClose={() => void dismissSheet(SheetName.FolderScreenMoveToDelete)}
        />
      </BottomSheetComponent>
    </>
  );
}
