import { getAppState, onAppStateChange } from '@/platform/appState';
import { getElapsed } from '@/platform/clock';
import { isSystemPromptOpening } from '@/platform/systemPrompt';
import type { StoreAccess } from '@/store/state';
import { shouldLockAfterBackground } from './lockTimes';
import { securityActions } from './securitySlice';

interface Departure {
  at: number;
  /** The user left into a fingerprint prompt or a file picker that the application opened. */
  isIntoPrompt: boolean;
}

/** Kept outside of the window: the phone may close it in the background and open a new one later. */
let departure: Departure | undefined;

/** Locks the application when it returns after the chosen lock time. Returns a function that stops this. */
export function lockAfterAbsence({ getState, dispatch }: Pick<StoreAccess, 'getState' | 'dispatch'>) {
  let wasActive = getAppState() === 'active';

  const isOpen = () => {
    const { pinCode, isPinChecked, isInSetupProcess } = getState().security;
    return !!pinCode && isPinChecked && !isInSetupProcess;
  };

  /** Without a PIN too: another window may set one before the user comes back to this one. */
  const mayLockLater = () => {
    const { isPinChecked, isInSetupProcess } = getState().security;
    return isPinChecked && !isInSetupProcess;
  };

  function isAwayTooLong({ at, isIntoPrompt }: Departure): boolean {
    const { lockTime } = getState().security;
    // With "Immediately" the application would lock after every fingerprint check or chosen file. Five minutes are
    // allowed for those, so that a forgotten picker doesn't leave it open.
    const patience = isIntoPrompt && lockTime === 'immediate' ? '5min' : lockTime;
    return shouldLockAfterBackground(patience, getElapsed(at, Date.now()));
  }

  function comeBack(): void {
    if (departure && isOpen() && isAwayTooLong(departure)) dispatch(securityActions.setPinChecked(false));
    departure = undefined;
  }

  if (wasActive) comeBack();
  return onAppStateChange((state) => {
    const isActive = state === 'active';
    if (isActive) comeBack();
    else if (wasActive && mayLockLater()) {
      departure = { at: Date.now(), isIntoPrompt: isSystemPromptOpening() };
    }
    wasActive = isActive;
  });
}
