/*
 * Connects the two sheets of a folder's deletion to the shared `steps`: one confirms the deletion,
 * the other picks the folder that receives the mail. Choosing a folder stores its id through
 * `steps.setTarget`. That id comes back in `deletion` and is resolved to a folder for the
 * confirming sheet, which passes a target id on to `steps.moveAndDelete`.
 */
import { useAppSelector } from '@/store/hooks';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, dismissSheet, SheetName } from '@/ui/sheets';
import { DeleteFolderSheet } from '../sheets/DeleteFolderSheet';
import { MoveToFolderBottomSheet } from '../sheets/MoveToFolderBottomSheet';
import { MoveToFolderSheetContent } from '../sheets/MoveToFolderSheetContent';
import { getDeletionTargets } from '../sheets/moveTargets';
import type { FolderDeletionSteps } from './useFolderDeletionSheets';

export function FolderDeletionSheets({ steps }: { steps: FolderDeletionSteps }) {
  const folders = useAppSelector((state) => state.mailbox.data);
  // Without a deletion the target id is undefined, matches no folder, and the target becomes null.
  const { deletion } = steps;
  // Read from the current folders: another device may have renamed or deleted the chosen one.
  const target = folders.find(({ id }) => id === deletion?.targetId) ?? null;
  // Both sheets stay mounted throughout; only the content of the first depends on a deletion.
  return (
    <>
      <BottomSheetComponent
        name={SheetName.FolderScreenDelete}
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel="Delete folder"
      >
        {deletion && (
          <DeleteFolderSheet
            target={target}
            onChooseTarget={steps.chooseTarget}
            onDelete={(targetId) => steps.moveAndDelete(deletion.folderId, targetId)}
            onClose={steps.close}
          />
        )}
      </BottomSheetComponent>
      <MoveToFolderBottomSheet name={SheetName.FolderScreenMoveToDelete}>
        <MoveToFolderSheetContent
          folders={getDeletionTargets(folders, deletion?.folderId)}
          onSelectFolder={steps.setTarget}
          onClose={() => void dismissSheet(SheetName.FolderScreenMoveToDelete)}
        />
      </MoveToFolderBottomSheet>
    </>
  );
}
