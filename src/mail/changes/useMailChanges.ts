/*
 * Binds the mail changes to the Redux store and to the toasts, so that a component gets functions
 * it can call directly. Everything from `getMailChanges` is spread into one object, and
 * `sendWithUndo` and `tellFailure` join it with the store and the toast callbacks already filled
 * in.
 */
import { useMemo } from 'react';
import { useStore } from 'react-redux';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import { showErrorToast, showUndoToast, whenUndoEnded } from '@/ui/toasts';
import { getMailChanges, type MailChanges } from './mailChanges';
import type { PendingChange } from './types';
import { sendWithUndo, tellFailure, type UndoOffer } from './undoOffers';

export interface MailChangesOnScreen extends MailChanges {
  sendWithUndo: (change: PendingChange, offer: UndoOffer) => void;
  tellFailure: (change: Promise<boolean>, getFailure: () => string) => Promise<boolean>;
}

/** `getMailChanges` with the application's toasts. The object stays the same. */
export function useMailChanges(): MailChangesOnScreen {
  const { getState } = useStore<StoreState>();
  const dispatch = useAppDispatch();
  return useMemo(() => {
    const store = { getState, dispatch };
    const feedback = {
      // Reads the state at the moment of the call, so the memo needn't depend on the haptics
      // value.
      getHaptics: () => selectHaptics(getState()),
      offerUndo: showUndoToast,
      showError: showErrorToast,
      whenUndoEnded,
    };
    return {
      ...getMailChanges(store),
      sendWithUndo: (change, offer) => void sendWithUndo(store, change, feedback, offer),
      tellFailure: (change, getFailure) => tellFailure(store, change, feedback, getFailure),
    };
  }, [getState, dispatch]);
}
