import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { onLeaveMode } from '@/platform/backButton';
import { dismissSheet, SheetName } from '@/ui/sheets';
import type { ListActions } from './listActions';

/** Whoever has selected rows first comes back to the list, by button or key, and then leaves the screen. */
export function useLeavingSelection(isSelecting: boolean, { cancelSelection }: ListActions): void {
  useFocusEffect(
    useCallback(() => {
      if (isSelecting) return onLeaveMode(cancelSelection);
    }, [isSelecting, cancelSelection]),
  );
  // Another device may take the rows away while the user chooses a folder for them.
  useEffect(() => {
    if (!isSelecting) void dismissSheet(SheetName.MoveToFolder);
  }, [isSelecting]);
}
