/*
 * Builds the object through which a letter reaches the store, the clock, toasts, haptics and
 * navigation. Most entries hand on a function as it is; the others adapt its arguments or add a
 * condition. Navigation goes through the shared reference and not through a screen, so a letter
 * can still use it after its composer has closed.
 */
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { deviceClock } from '@/platform/clock';
import { isOnline } from '@/platform/connectivity';
import type { StoreAccess } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import {
  commitOpenUndo,
  dismissToast,
  isUndoOpen,
  showActionToast,
  showErrorToast,
  showInfoToast,
  showMessageSentToast,
  showProcessingToast,
  showSuccessToast,
  showUndoToast,
} from '@/ui/toasts';
import type { LetterSurroundings } from '../sending/surroundings';
import { announceLetterSent } from './sentLetters';

/** The application around a letter, whichever of its screens is there. */
export function getLetterSurroundings({ getState, dispatch }: StoreAccess): LetterSurroundings {
  return {
    getState,
    dispatch,
    clock: deviceClock,
    appState: { get: getAppState, listen: onAppStateChange },
    offerUndo: showUndoToast,
    commitUndo: commitOpenUndo,
    isUndoOpen,
    showError: showErrorToast,
    showSuccess: showSuccessToast,
    showInfo: showInfoToast,
    // The caller gets back the function that removes this very toast, and has to call it when the
    // work ends.
    showProgress: (text) => {
      const toast = showProcessingToast(text, 'spinner');
      return () => dismissToast(toast);
    },
    offerLetter: (text, onOpen) => showActionToast(text, { label: 'Open', onPress: onOpen }),
    isOnline,
    showSent: showMessageSentToast,
    feel: (what) => {
      // Read at each call, so the state of that moment counts.
      const { triggerLight, triggerSuccess, triggerError } = selectHaptics(getState());
      ({ light: triggerLight, success: triggerSuccess, error: triggerError })[what]();
    },
    // Returns whether the composer was opened. A composer anywhere among the root routes, not just
    // on top, prevents it, so a letter being written there is left alone.
    openComposer: (params) => {
      if (!canNavigateTo(Paths.Composer)) return false;
      const isWriting = (navigationRef.getRootState()?.routes ?? []).some(
        ({ name }) => name === Paths.Composer,
      );
      if (!isWriting) navigationRef.navigate(Paths.Composer, params);
      return !isWriting;
    },
    openReader: (params) => {
      if (canNavigateTo(Paths.Reader)) navigationRef.navigate(Paths.Reader, params);
    },
    onSent: announceLetterSent,
  };
}
