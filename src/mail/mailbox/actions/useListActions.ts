import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import { onInterruption } from '@/ui/layers';
import { dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { showErrorToast, showSelectionLimitToast, showUndoToast } from '@/ui/toasts';
import { createListActions, type ListActions } from './listActions';
import type { ListOnScreen } from './types';

/** `screen` stays the same object for the life of the screen, and so do the actions. */
export function useListActions(screen: ListOnScreen): ListActions {
  const { getState } = useStore<StoreState>();
  const dispatch = useAppDispatch();
  const [actions] = useState(() =>
    createListActions({
      getState,
      dispatch,
      screen,
      getHaptics: () => selectHaptics(getState()),
      offerUndo: showUndoToast,
      showError: showErrorToast,
      showSelectionLimit: showSelectionLimitToast,
      openFolderSheet: () => void presentSheet(SheetName.MoveToFolder),
      closeFolderSheet: () => void dismissSheet(SheetName.MoveToFolder),
    }),
  );
  useEffect(() => onInterruption(actions.cancelSelection), [actions]);
  return actions;
}
