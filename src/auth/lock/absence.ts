import { getAppState, onAppStateChange } from '@/platform/appState';
import { getElapsed } from '@/platform/clock';
import { isSystemPromptOpening } from '@/platform/systemPrompt';
import type { StoreAccess } from '@/store/state';
import { shouldLockAfterBackground } from './pin';
import { securityActions } from './securitySlice';

interface Departure {
  at: number;
  /** A fingerprint prompt or a file picker that the application opened itself. */
  isIntoPrompt: boolean;
}

/** Kept here, since the phone may end the window meanwhile and make another for whoever comes back. */
let departure: Departure | undefined;

/** Locks the application when it comes back after the chosen time. Returns the end of that. */
export function lockAfterAbsence({ getState, dispatch }: Pick<StoreAccess, 'getState' | 'dispatch'>) {
  let wasActive = getAppState() === 'active';

  const isOpen = () => {
    const { pinCode, isPinChecked, isInSetupProcess } = getState().security;
    return !!pinCode && isPinChecked && !isInSetupProcess;
  };

  function isAwayTooLong({ at, isIntoPrompt }: Departure): boolean {
    const { lockTime } = getState().security;
    // "Immediately" would lock whoever has just shown a finger or chosen a file, but a forgotten picker is no key.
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
    else if (wasActive && isOpen()) {
      departure = { at: Date.now(), isIntoPrompt: isSystemPromptOpening() };
    }
    wasActive = isActive;
  });
}
