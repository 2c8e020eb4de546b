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

/** Asks for the account password as soon as the screen stands. Who has forgotten it can set a new one on the way. */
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
  // A tapped notification closes the question, and the page still needs its answer when its turn comes again.
  useEffect(
    () =>
      navigation.addListener('focus', () => {
        if (isInterrupted.current) verification.current?.requestPassword();
        isInterrupted.current = false;
      }),
    [navigation],
  );
  /** An interruption closes the question, at once if need be, and then takes the screen in the same breath. */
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
