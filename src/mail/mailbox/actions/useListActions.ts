/*
 * Creates the list's actions once for a mounted screen and wires them to the Redux store, haptics,
 * toasts, the folder sheet and the outbox. The actions receive `getState` instead of state values,
 * so they read the store as it is at the time of a call and need not be rebuilt on a render.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { getOutbox } from '@/mail/outbox/getOutbox';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { selectHaptics } from '@/ui/hooks/haptics';
import { onInterruption } from '@/ui/layers';
import { dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { showErrorToast, showSelectionLimitToast, showUndoToast, whenUndoEnded } from '@/ui/toasts';
import { createListActions, type ListActions } from './listActions';
import type { ListOnScreen } from './types';

const confirmDiscard = (drafts: number): Promise<boolean> =>
  new Promise((resolve) => {
    const buttons = [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: () => resolve(true) },
    ] as const;
    const text = `You are about to discard ${drafts} drafts. This can't be undone.`;
    // Cancel has no handler of its own, so `false` comes only from `onDismiss`. A promise keeps
    // its first result: a dismissal that follows Discard no longer changes the `true`.
    VorlixAlert.alert('Discard drafts', text, buttons, { onDismiss: () => resolve(false) });
  });

/** `screen` must stay the same object for the life of the screen. The actions then do, too. */
export function useListActions(screen: ListOnScreen): ListActions {
  const store = useStore<StoreState>();
  const { getState } = store;
  const dispatch = useAppDispatch();
  // The initializer's result is kept from the first render, so a different `screen` passed later
  // would be ignored.
  const [actions] = useState(() =>
    createListActions({
      getState,
      dispatch,
      screen,
      getHaptics: () => selectHaptics(getState()),
      offerUndo: showUndoToast,
      showError: showErrorToast,
      whenUndoEnded,
      showSelectionLimit: showSelectionLimitToast,
      openFolderSheet: () => void presentSheet(SheetName.MoveToFolder),
      closeFolderSheet: () => void dismissSheet(SheetName.MoveToFolder),
      confirmDiscard,
      discardLetters: (drafts) => getOutbox(store).discard(drafts),
    }),
  );
  // What `onInterruption` returns serves as the effect's cleanup.
  useEffect(() => onInterruption(actions.cancelSelection), [actions]);
  return actions;
}
