/*
 * Runs one biometric check per opening and reports the outcome through the callbacks. Showing the
 * prompt mounts an inner component, whose effect starts the check after a short delay, or goes
 * straight to the fallback if biometry can't be used. A failed check offers the password when the
 * caller has a way to take it, and otherwise ends as a cancel.
 */
import { useEffect } from 'react';
import { analytics } from '@/analytics';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { useIsOpen, useStableCallback } from '@/ui/hooks';
import { securitySelectors } from '../securitySelectors';
import { useBiometry } from '../useBiometry';

const PROMPT_DELAY_MS = 300;

interface BiometryPromptProps {
  isVisible: boolean;
  message?: string;
  onSuccess: () => void;
  onCancel: () => void;
  /** Called when the user wants to give the password instead. */
  onFallbackToPassword?: () => void;
}

/** Opens the system's biometric prompt each time `isVisible` becomes true. Draws nothing itself. */
export function BiometryPrompt({ isVisible, ...check }: BiometryPromptProps) {
  // Mounting anew for each opening is what starts a new check; hiding unmounts it and clears a
  // timer that is still pending.
  return isVisible ? <BiometryCheck {...check} /> : null;
}

function BiometryCheck({
  message = 'Use biometrics to confirm action',
  onSuccess,
  onCancel,
  onFallbackToPassword,
}: Omit<BiometryPromptProps, 'isVisible'>) {
  const canUseBiometry = useAppSelector(securitySelectors.canUseBiometry);
  const { biometryType, authenticateWithBiometry, getBiometryDisplayName } = useBiometry();
  const isOpen = useIsOpen();

  const offerPassword = (takePassword: () => void) => {
    // Closing the alert without a choice also cancels.
    let goOn = onCancel;
    // The button only records the choice. `onDismiss` then acts on it, so one callback runs, and
    // only after the alert has closed.
    const enterPassword = () => {
      goOn = takePassword;
    };
    VorlixAlert.alert(
      'Biometric Error',
      `Failed to confirm via ${getBiometryDisplayName(biometryType)}`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Enter password', onPress: enterPassword },
      ],
      { onDismiss: () => goOn() },
    );
  };

  const check = useStableCallback(async () => {
    const { success, error } = await authenticateWithBiometry(message);
    // The answer may arrive after the prompt was closed, and must not reach the caller then.
    if (!isOpen()) return;
    // A cancel by the user is neither logged as an attempt nor shown as an error.
    if (error === 'User cancelled') {
      onCancel();
      return;
    }
    analytics.logBiometryVerification({ success, type: biometryType, source: 'prompt' });
    if (success) {
      onSuccess();
    } else if (onFallbackToPassword) {
      offerPassword(onFallbackToPassword);
    } else {
      VorlixAlert.alert('Error', error);
      onCancel();
    }
  });
  const goAnotherWay = useStableCallback(() => (onFallbackToPassword ?? onCancel)());

  useEffect(() => {
    if (!canUseBiometry) {
      goAnotherWay();
      return;
    }
    const timer = setTimeout(check, PROMPT_DELAY_MS);
    return () => clearTimeout(timer);
  }, [canUseBiometry, check, goAnotherWay]);
  return null;
}
