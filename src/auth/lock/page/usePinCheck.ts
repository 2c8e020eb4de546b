/*
 * Runs the two ways through the lock page, which share one `entry` for digits and error text.
 * Typed digits fill the entry, and an effect checks it once it is full; a refused entry stays for
 * a moment and is then cleared. The fingerprint prompt is requested through `promptAfterMs`, which
 * a second effect turns into a delayed call. Either way ends in `onSuccess`.
 */
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { analytics } from '@/analytics';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { emptyEntry, eraseDigit, isFull, refuseEntry, typeDigit } from '../pad/pinEntry';
import { matchesPinVerifier } from '../pin';
import { securitySelectors } from '../securitySelectors';
import { securityActions } from '../securitySlice';
import { useBiometry } from '../useBiometry';

/** Lets the last dot appear before the check, which holds up the screen for a moment. */
const CHECK_DELAY_MS = 10;
const REFUSED_MS = 500;
const FIRST_PROMPT_DELAY_MS = 300;
const PROMPT_DELAY_MS = 100;

export interface PinCheckOptions {
  onSuccess: () => void;
  /**
   * True to confirm a sensitive action, false to unlock the application. Only when unlocking do wrong PINs count toward
   * the block; otherwise `onPinError` is told.
   */
  isVerification: boolean;
  onPinError?: () => void;
  allowBiometry: boolean;
  biometryPromptMessage: string;
}

/** Checks the PIN that the user types, and asks for a fingerprint when the page opens. */
export function usePinCheck(options: PinCheckOptions) {
  const { isVerification, allowBiometry, biometryPromptMessage, onSuccess, onPinError } = options;
  const dispatch = useAppDispatch();
  const store = useStore<StoreState>();
  const { triggerError } = useHaptics();
  const { biometryType, authenticateWithBiometry } = useBiometry();
  const isBlocked = useAppSelector(securitySelectors.isBlocked);
  const canShowFinger = useAppSelector(securitySelectors.canUseBiometry) && allowBiometry && !isBlocked;
  const [entry, setEntry] = useState(emptyEntry);
  const [promptAfterMs, setPromptAfterMs] = useState<number | null>(FIRST_PROMPT_DELAY_MS);

  const checkPin = useStableCallback((pin: string) => {
    // The user may have typed wrong PINs in another tab.
    dispatch(securityActions.checkBlockStatus());
    // Reads the store itself, since the `isBlocked` of the last render doesn't yet reflect the
    // dispatch above.
    if (securitySelectors.isBlocked(store.getState())) return;
    const success = matchesPinVerifier(pin, securitySelectors.getPinCode(store.getState()));
    analytics.logPinVerification({ success, isVerification });
    if (success) {
      setEntry(emptyEntry);
      if (!isVerification) dispatch(securityActions.setPinChecked(true));
      onSuccess();
      return;
    }
    setEntry((refused) => refuseEntry(refused, 'Incorrect PIN code'));
    triggerError();
    if (isVerification) onPinError?.();
    else dispatch(securityActions.incrementFailedAttempts());
  });

  useEffect(() => {
    // Comes before the block check: the fifth wrong PIN both refuses the entry and starts a block,
    // and its digits must still be cleared.
    if (entry.isRefused) {
      const timer = setTimeout(() => setEntry(emptyEntry), REFUSED_MS);
      return () => clearTimeout(timer);
    }
    if (isBlocked || !isFull(entry)) return;
    const timer = setTimeout(() => checkPin(entry.digits), CHECK_DELAY_MS);
    return () => clearTimeout(timer);
  }, [entry, isBlocked, checkPin]);

  // A ref, so that `askForFinger` sees the current value after its await. 'open' prevents a second
  // prompt, and 'gone' makes an answer that arrives after unmounting count for nothing.
  const prompt = useRef<'closed' | 'open' | 'gone'>('closed');
  useEffect(() => {
    // In development, React's strict mode runs the cleanup and then this effect again. Without the
    // reset, the ref would stay 'gone' and no prompt would open.
    prompt.current = 'closed';
    return () => {
      prompt.current = 'gone';
    };
  }, []);
  const askForFinger = useStableCallback(async () => {
    // Uses up the request. Otherwise a later change of `canShowFinger` would prompt again, and
    // `showFinger` would set the same number and so start no new timer.
    setPromptAfterMs(null);
    if (prompt.current !== 'closed') return;
    prompt.current = 'open';
    setEntry((typed) => ({ ...typed, error: '' }));
    const { success, error } = await authenticateWithBiometry(biometryPromptMessage);
    if (prompt.current !== 'open') return;
    prompt.current = 'closed';
    if (error === 'User cancelled') return;
    analytics.logBiometryVerification({ success, type: biometryType, source: 'lock_screen' });
    if (!success) {
      setEntry((typed) => ({ ...typed, error: 'Biometric authentication error' }));
      return;
    }
    dispatch(securityActions.setPinChecked(true));
    onSuccess();
  });
  useEffect(() => {
    // The request is kept while biometry can't be used, so the first prompt still opens if the
    // sensor is reported available later or a block ends.
    if (!canShowFinger || promptAfterMs === null) return;
    const timer = setTimeout(askForFinger, promptAfterMs);
    return () => clearTimeout(timer);
  }, [canShowFinger, promptAfterMs, askForFinger]);

  return {
    entry,
    biometryType,
    canShowFinger,
    typeDigit: (digit: string) => {
      if (!isBlocked) setEntry((typed) => typeDigit(typed, digit));
    },
    eraseDigit: () => {
      if (!isBlocked) setEntry(eraseDigit);
    },
    showFinger: () => {
      setEntry((typed) => ({ ...typed, error: '' }));
      setPromptAfterMs(PROMPT_DELAY_MS);
    },
  };
}
