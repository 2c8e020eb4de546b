import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import type { RouteParams } from '@/navigation/paths';
import { runWhenScreenStands } from '@/platform/screenTransition';
import type { StoreState } from '@/store/state';
import type { SecurePasswordVerificationHandle } from '../lock';
import type { RecoveryBottomSheetHandle } from '../recovery/sheet/RecoveryBottomSheet';

interface PasswordGateOptions {
  navigation: NativeStackNavigationProp<RouteParams, 'RecoveryEmail'>;
  onPassed: (password: string) => void;
  onLeft: () => void;
}

/**
 * Asks for the account password once the screen has finished opening. A user who has forgotten it can set a new one
 * here.
 */
export function usePasswordGate({ navigation, onPassed, onLeft }: PasswordGateOptions) {
  const store = useStore<StoreState>();
  const verification = useRef<SecurePasswordVerificationHandle>(null);
  const recovery = useRef<RecoveryBottomSheetHandle>(null);
  const isRestored = useRef(false);
  const isLeavingForEmail = useRef(false);
  const isInterrupted = useRef(false);
  const request = () => verification.current?.requestPassword();

  useEffect(() => {
    const listenToEnd = (listener: () => void) =>
      navigation.addListener('transitionEnd', ({ data }) => !data.closing && listener());
    return runWhenScreenStands(listenToEnd, () => verification.current?.requestPassword());
  }, [navigation]);
  // Tapping a notification closes the question. It is asked again when this screen returns to the front.
  useEffect(
    () =>
      navigation.addListener('focus', () => {
        if (isInterrupted.current) verification.current?.requestPassword();
        isInterrupted.current = false;
      }),
    [navigation],
  );
  /**
   * A tapped notification closes the question and then opens another screen at once. Waiting one step shows whether
   * this screen is still in front.
   */
  const unlessInterrupted = (goOn: () => void) => async () => {
    await Promise.resolve();
    if (navigation.isFocused()) goOn();
    else isInterrupted.current = true;
  };

  return {
    request,
    verificationProps: {
      ref: verification,
      onPasswordVerified: onPassed,
      onCancel: unlessInterrupted(onLeft),
      onForgotPassword: async () => {
        await verification.current?.dismiss();
        recovery.current?.open();
      },
    },
    recoveryProps: {
      ref: recovery,
      onSuccess: () => {
        isRestored.current = true;
      },
      onBeforeEmailRecovery: () => {
        isLeavingForEmail.current = true;
        navigation.goBack();
      },
      onClose: unlessInterrupted(() => {
        if (isLeavingForEmail.current) return;
        const { password } = store.getState().user;
        if (isRestored.current && password) onPassed(password);
        else request();
        isRestored.current = false;
      }),
    },
  };
}
