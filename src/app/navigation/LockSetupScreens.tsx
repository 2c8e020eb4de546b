/*
 * Connects the PIN and biometry forms to the store and the navigator. Without `fromSettings`, a
 * new PIN leads on to the biometry step, and finishing or skipping leaves Main as the only screen.
 * From the settings, CreatePin returns to the screen below it instead.
 */
import { useIsFocused } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { analytics } from '@/analytics';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { securityActions } from '@/auth/lock/securitySlice';
import { BiometrySetupScreen } from '@/auth/lock/setup/BiometrySetupScreen';
import { CreatePinScreen } from '@/auth/lock/setup/CreatePinScreen';
import { Paths, type RouteParams } from '@/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

/**
 * Used with `reset`, this drops the set-up screens from the history, so that going back from Main
 * can't reopen them.
 */
const onlyMain = { index: 0, routes: [{ name: Paths.Main }] };

export function CreatePin({ route, navigation }: NativeStackScreenProps<RouteParams, 'CreatePin'>) {
  const dispatch = useAppDispatch();
  const isPinSet = useAppSelector(securitySelectors.isPinSet);
  const isFocused = useIsFocused();
  const isFromSettings = route.params?.fromSettings === true;

  // A double tap opens this screen twice. The second one closes when the first has set a PIN: otherwise anybody with
  // the phone in hand could replace that PIN.
  const isNeedless = isPinSet && isFocused;
  // Acts only in focus, because `goBack` and `reset` are meant for the screen in front. A covered
  // copy waits until it is uncovered.
  useEffect(() => {
    if (!isNeedless) return;
    if (isFromSettings) navigation.goBack();
    else navigation.reset(onlyMain);
  }, [isNeedless, isFromSettings, navigation]);

  // In the onboarding the set-up mark is left alone here, since the biometry step follows and
  // clears it in `finish`. From the settings nothing follows, so it is cleared before going back.
  const keep = (pin: string) => {
    dispatch(securityActions.setPinCode(pin));
    analytics.logPinSetUp({ source: isFromSettings ? 'settings' : 'onboarding' });
    if (!isFromSettings) {
      navigation.replace(Paths.BiometrySetup);
      return;
    }
    dispatch(securityActions.setInSetupProcess(false));
    navigation.goBack();
  };
  const skip = () => {
    if (isFromSettings) {
      navigation.goBack();
      return;
    }
    dispatch(securityActions.skipSecuritySetup());
    navigation.reset(onlyMain);
  };
  if (isPinSet) return null;
  return <CreatePinScreen isOptional={!isFromSettings} onComplete={keep} onSkip={skip} />;
}

export function BiometrySetup({ navigation }: NativeStackScreenProps<RouteParams, 'BiometrySetup'>) {
  const dispatch = useAppDispatch();
  // Serves for both completing and skipping: the PIN is already stored by then, so the set-up
  // counts as completed either way.
  const finish = () => {
    dispatch(securityActions.setInSetupProcess(false));
    dispatch(securityActions.setSetupCompleted(true));
    navigation.reset(onlyMain);
  };
  return <BiometrySetupScreen onComplete={finish} onSkip={finish} />;
}
