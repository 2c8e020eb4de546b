/*
 * Runs the sign-up wizard: the reducer holds the answers and the current page, and this hook turns
 * the user's presses into its events. The name must pass the accounts limit, then a phrase is
 * made, and `handleComplete` registers the account with keys from `submit`. A `registration` in
 * the page marks the account as made; from then on the ways back are closed and `handleSignIn`
 * opens the session.
 */
import { useFocusEffect } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useEffect, useReducer } from 'react';
import { analytics } from '@/analytics';
import { useSensitiveAction } from '@/api/captcha';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { Paths, type RouteParams } from '@/navigation/paths';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { useSentKeys } from '../credentials/useSentKeys';
import { makeSeedPhrase } from '../credentials/walletCredentials';
import { completeAuthSession } from '../newSession/completeAuthSession';
import { useAccountsLimit } from '../newSession/useAccountsLimit';
import { confirmLeaving } from '../wizard/confirmLeaving';
import { describeRegistrationFailure, REGISTRATION_FAILED, registerAccount } from './registerAccount';
import { getPhrase, initialSignUpState, reduceSignUp, SignUpStep } from './signUpState';

/** The sign-up wizard's state, and the actions that its steps call. */
export function useSignUp({ navigation }: NativeStackScreenProps<RouteParams, 'SignUp'>) {
  const dispatch = useAppDispatch();
  const { run, captchaGateProps } = useSensitiveAction(HCAPTCHA_SITE_KEY.registration);
  const guardAccountsLimit = useAccountsLimit();
  const [state, send] = useReducer(reduceSignUp, initialSignUpState);
  const { page, firstName, email, password } = state;
  const { submit, complain, isPending, isUnknown } = useSentKeys();
  useEffect(() => analytics.logStartRegistration(), []);

  const handleComplete = async () => {
    if (!guardAccountsLimit()) return;
    const end = await submit({
      phrase: getPhrase(state),
      password,
      failureText: REGISTRATION_FAILED,
      whether: 'your account was created',
      sendKeys: (keys, wizard) =>
        dispatch(registerAccount({ firstName, email, password, keys }, wizard, run)),
    });
    // Only a finished request with an answer moves the wizard on; the other outcomes leave the
    // page and the typed data as they are.
    if (end?.kind === 'done' && end.answer) send({ type: 'registered', registration: end.answer });
    if (end?.kind === 'failed') complain(describeRegistrationFailure(end.error));
  };

  const leave = () => navigation.popTo(Paths.SignIn);
  // `isUnknown` is tested first, because it may be set while a request still counts as pending.
  // Then the user may leave after confirming, but can't step back and edit the data already sent.
  const handleBack = () => {
    if (isUnknown) confirmLeaving(leave);
    else if (!isPending) send({ type: 'wentBack' });
  };

  // TypeScript narrows `page` through this constant, which lets `handleSignIn` read
  // `page.registration`.
  const isAccountMade = 'registration' in page;
  /** Until the service has the new account, the phone's back button closes the wizard from any step. */
  const pressBack = useStableCallback(() => {
    if (isUnknown) confirmLeaving(leave);
    // False lets the press close the wizard; true keeps it open.
    return isAccountMade || isPending;
  });
  useFocusEffect(useCallback(() => onBackButton(pressBack), [pressBack]));
  const canLeave = !isAccountMade && !isPending;
  // The swipe back would pass by `handleBack` and its confirmation, so it is switched off under
  // the same conditions.
  useEffect(() => navigation.setOptions({ gestureEnabled: canLeave }), [navigation, canLeave]);

  return {
    state,
    send,
    captchaGateProps,
    hasBackArrow: page.step !== SignUpStep.PersonalInfo && !isAccountMade && (!isPending || isUnknown),
    isPending,
    handleBack,
    handleComplete,
    giveName: (name: string) => {
      if (guardAccountsLimit()) send({ type: 'nameGiven', firstName: name });
    },
    // A phrase made earlier is used again, so words that the user has already written down stay
    // valid after going back. Without a phrase the wizard stays on its page and shows the failure.
    showPhrase: () => {
      const phrase = state.generatedPhrase || makeSeedPhrase();
      if (phrase) send({ type: 'phraseMade', phrase });
      else complain(REGISTRATION_FAILED);
    },
    goToSignIn: () => navigation.popTo(Paths.SignIn),
    handleSignIn: () => {
      // Another window may have added accounts since the sign-up began. Without room, the first one would be removed.
      if (isAccountMade && guardAccountsLimit()) dispatch(completeAuthSession(page.registration.session));
    },
  };
}
