import { useState } from 'react';
import { useStore } from 'react-redux';
import { useAppDispatch } from '@/app/storeHooks';
import type { StoreState } from '@/app/storeState';
import { selectHaptics } from '@/ui/hooks/haptics';
import { showErrorToast, showSelectionLimitToast, showUndoToast } from '@/ui/toasts';
import type { ListActions, ListOnScreen } from '../types';
import { createListActions } from './listActions';

const nothing = () => {};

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
      openFolderSheet: nothing,
      closeFolderSheet: nothing,
    }),
  );
  return actions;
}
