/*
 * Hands out the outbox that belongs to a store and builds it when there is none yet. Building
 * gathers storage, window locks, clocks, connectivity, toasts, haptics and navigation into one
 * object, through which the outbox reaches the rest of the app. Functions that depend on the state
 * or the navigation read it when they are called, so their answers follow later changes.
 */
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { checkForSensitiveContent } from '@/mail/ai/writing/sensitiveContent';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { deviceClock, retryClock } from '@/platform/clock';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { openRecordStore } from '@/platform/recordStore';
import { listenToWindows, takeLock, tellWindows, tryLock } from '@/platform/windowLocks';
import type { StoreAccess } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import {
  commitOpenUndo,
  dismissToast,
  isUndoOpen,
  showActionToast,
  showErrorToast,
  showInfoToast,
  showLastingToast,
  showMessageSentToast,
  showSuccessToast,
  showUndoToast,
} from '@/ui/toasts';
import { createOutbox, type Outbox } from './outbox';
import { findOutbox, provideOutbox } from './outboxes';
import { announceLetterSent } from './sentLetters';
import type { OutboxSurroundings } from './surroundings';

/**
 * A composer anywhere in the root routes counts as open, not just one on top. Without a root state
 * the list is empty, and canNavigateTo alone decides.
 */
const canOpenComposer = (): boolean =>
  canNavigateTo(Paths.Composer) &&
  !(navigationRef.getRootState()?.routes ?? []).some(({ name }) => name === Paths.Composer);

/** Connects the outbox with the device, the toasts and the navigation. */
const getSurroundings = ({ getState, dispatch }: StoreAccess): OutboxSurroundings => ({
  getState,
  dispatch,
  records: openRecordStore('letters'),
  windows: { takeLock, tryLock, tellWindows, listenToWindows },
  clock: deviceClock,
  retryClock,
  appState: { get: getAppState, listen: onAppStateChange },
  connectivity: { get: isOnline, listen: onConnectivityChange },
  findSensitiveContent: ({ html, subject }) => dispatch(checkForSensitiveContent(html, subject)),
  offerUndo: showUndoToast,
  commitUndo: commitOpenUndo,
  isUndoOpen,
  isLockBeingSetUp: () =>
    securitySelectors.isInSetupProcess(getState()) || !securitySelectors.isSecuritySetupCompleted(getState()),
  showError: showErrorToast,
  showSuccess: showSuccessToast,
  showInfo: showInfoToast,
  // The returned function closes exactly the toast that this call opened.
  showProgress: (text) => {
    const toast = showLastingToast(text);
    return () => dismissToast(toast);
  },
  offerLetter: (text, onOpen) => showActionToast(text, { label: 'Open', onPress: onOpen }),
  showSent: showMessageSentToast,
  feel: (what) => {
    const { triggerLight, triggerSuccess, triggerError } = selectHaptics(getState());
    ({ light: triggerLight, success: triggerSuccess, error: triggerError })[what]();
  },
  canOpenComposer,
  openComposer: (params) => {
    // Must be read before navigating: afterwards the composer is among the routes, and the answer
    // would be false.
    const isPossible = canOpenComposer();
    if (isPossible) navigationRef.navigate(Paths.Composer, params);
    return isPossible;
  },
  openReader: (params) => {
    if (canNavigateTo(Paths.Reader)) navigationRef.navigate(Paths.Reader, params);
  },
  onSent: announceLetterSent,
});

/**
 * The right side runs only if nothing is found, so a known store doesn't open the records again.
 */
export const getOutbox = (store: StoreAccess): Outbox =>
  findOutbox(store) ?? provideOutbox(store, createOutbox(getSurroundings(store)));
