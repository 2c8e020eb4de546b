/*
 * Wraps its children in a sheet whose heights, content style and background come from moveTargets,
 * and leaves the choice itself to them.
 */
import type { ReactNode } from 'react';
import { BottomSheetComponent } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import {
  getMoveToFolderSheetBackgroundColor,
  MOVE_TO_FOLDER_SHEET_CONTENT_STYLE,
  MOVE_TO_FOLDER_SHEET_DETENTS,
} from './moveTargets';

/** The sheet in which the user chooses a folder. */
export function MoveToFolderBottomSheet({ name, children }: { name: string; children: ReactNode }) {
  // Both go into the function that MoveToFolderSheetContent also uses, so the sheet and its
  // content get the same colour.
  const { colors, isDark } = useTheme();
  return (
    <BottomSheetComponent
      name={name}
      detents={MOVE_TO_FOLDER_SHEET_DETENTS}
      contentStyle={MOVE_TO_FOLDER_SHEET_CONTENT_STYLE}
      backgroundColor={getMoveToFolderSheetBackgroundColor(isDark, colors.bgApp)}
      grabber={false}
      accessibilityLabel="Move to"
    >
      {children}
    </BottomSheetComponent>
  );
}
