import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { onLeaveMode } from '@/platform/backButton';
import { dismissSheet, SheetName } from '@/ui/sheets';
import type { ListActions } from './listActions';

/** While rows are selected, the back button and the Escape key end the selection and don't leave the screen. */
export function useLeavingSelection(isSelecting: boolean, { cancelSelection }: ListActions): void {
  useFocusEffect(
    useCallback(() => {
      if (isSelecting) return onLeaveMode(cancelSelection);
    }, [isSelecting, cancelSelection]),
  );
  // Another device may remove the selected rows while the user chooses a folder for them. The sheet closes then.
  useEffect(() => {
    if (!isSelecting) void dismissSheet(SheetName.MoveToFolder);
  }, [isSelecting]);
}
