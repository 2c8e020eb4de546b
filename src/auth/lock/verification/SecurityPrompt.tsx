/*
 * Decides which proof to ask for and shows one page at a time: the biometric prompt or the PIN.
 * `present` reads the store and picks the page; a biometric prompt that is cancelled or fails
 * moves on to the PIN, and without a PIN to the password fallback or the cancel callback. Every
 * way out sets the page back to null before a callback runs.
 */
import { type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { useStableCallback } from '@/ui/hooks';
import { onInterruption } from '@/ui/layers';
import { SecurityOverlay } from '../page/SecurityOverlay';
import { securitySelectors } from '../securitySelectors';
import { securityActions } from '../securitySlice';
import { BiometryPrompt } from './BiometryPrompt';

export interface SecurityPromptHandle {
  present: () => void;
  /** Closes the prompt without calling a callback. */
  dismiss: () => void;
}

interface SecurityPromptProps {
  ref?: Ref<SecurityPromptHandle>;
  onSuccess: (method: 'biometry' | 'pin') => void;
  onCancel?: () => void;
  /** Asks for the account password instead. */
  onPasswordFallback?: () => void;
  /** The title of the PIN page. */
  title?: string;
  /** The text of the system's biometric prompt. */
  message?: string;
  /**
   * True: after too many wrong PINs the password is asked for. False: they count toward the block of the application.
   */
  isVerification?: boolean;
  /** False: only the PIN is accepted. */
  allowBiometry?: boolean;
  onForgotPassword?: () => void;
}

/** Asks for a fingerprint or the PIN, whichever the device has. */
export function SecurityPrompt({
  ref,
  onSuccess,
  onCancel,
  onPasswordFallback,
  title,
  message,
  isVerification = false,
  allowBiometry = true,
  onForgotPassword,
}: SecurityPromptProps) {
  const store = useStore<StoreState>();
  // Null means that nothing is shown. With a single value the two pages can't be open together.
  const [page, setPage] = useState<'biometry' | 'pin' | null>(null);

  const finish = (method: 'biometry' | 'pin') => {
    setPage(null);
    if (isVerification) store.dispatch(securityActions.resetVerificationFailedAttempts());
    onSuccess(method);
  };
  // Builds a handler that closes the page first, so `next` is free to open something else. Without
  // an argument it closes silently, which is how `dismiss` works.
  const leaveTo = (next?: () => void) => () => {
    setPage(null);
    next?.();
  };

  const askForPin = () => {
    // Read from the store at the time of the call, so a PIN set or removed since the last render
    // counts.
    const isPinSet = securitySelectors.isPinSet(store.getState());
    if (isPinSet) setPage('pin');
    else leaveTo(onPasswordFallback ?? onCancel)();
  };
  const present = () => {
    const state = store.getState();
    // Once the wrong PINs are used up, biometry isn't offered either: the password is the next
    // step, or a cancel if the caller takes none.
    if (isVerification && securitySelectors.isPinSpent(state)) {
      leaveTo(onPasswordFallback ?? onCancel)();
    } else if (allowBiometry && securitySelectors.canUseBiometry(state) && state.user.password) {
      // Needs a stored password as well; without one, `present` passes over biometry.
      setPage('biometry');
    } else if (securitySelectors.isPinSet(state) || onPasswordFallback) {
      // Also taken without a PIN when there is a password fallback, which `askForPin` then opens.
      askForPin();
    } else {
      VorlixAlert.alert(
        'Security Required',
        'Please set up PIN or biometric authentication in settings',
        [{ text: 'OK' }],
        { onDismiss: onCancel },
      );
    }
  };
  // With no page open an interruption does nothing, so `onCancel` isn't called for a prompt that
  // was never shown.
  const interrupt = useStableCallback(() => page && leaveTo(onCancel)());
  useEffect(() => onInterruption(interrupt), [interrupt]);
  useImperativeHandle(ref, () => ({ present, dismiss: leaveTo() }));

  const countWrongPin = () => {
    store.dispatch(securityActions.incrementVerificationFailedAttempts());
    // The dispatch has already updated the store, so this check includes the PIN that was just
    // refused.
    if (securitySelectors.isPinSpent(store.getState())) leaveTo(onPasswordFallback ?? onCancel)();
  };

  return (
    <>
      <BiometryPrompt
        isVisible={page === 'biometry'}
        message={message}
        onSuccess={() => finish('biometry')}
        onCancel={askForPin}
        onFallbackToPassword={askForPin}
      />
      <SecurityOverlay
        isVisible={page === 'pin'}
        title={title}
        biometryPromptMessage={message}
        isVerification={isVerification}
        allowBiometry={allowBiometry}
        onSuccess={() => finish('pin')}
        onCancel={leaveTo(onCancel)}
        onPinError={countWrongPin}
        onForgotPassword={onForgotPassword && leaveTo(onForgotPassword)}
      />
    </>
  );
}
