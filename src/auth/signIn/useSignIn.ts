import { useFocusEffect } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useEffect, useMemo, useReducer, useRef } from 'react';
import {
  ACCOUNTS_LIMIT_ERROR_MESSAGE,
  MAX_ACCOUNTS_PER_DEVICE,
  sortAccountsByAddedAt,
} from '@/accounts/registry';
import { switchActiveAccount } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/app/analytics';
import { Paths, type RouteParams } from '@/app/navigation/paths';
import { useAppDispatch, useAppSelector } from '@/app/storeHooks';
import { onBackButton } from '@/platform/backButton';
import { VorlixAlert } from '@/ui/alerts';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { normalizeLoginInput } from '../loginIdentity';
import { LoginValidationSchema } from '../schemas';
import type { SignInMethod } from '../secondFactor';
import { takePendingSignInUsername } from '../session/pendingSignIn';
import { type SecondFactor, type SignInOutcome, signInWithPassword, signInWithPhrase } from './signIn';
import type { SubmittingStep } from './signInFailure';
import { getUsernameError, isLockedOut, reduceSignIn, startSignIn } from './signInState';

/** The wizard's state and whatever its steps can ask for. */
export function useSignIn({ navigation, route }: NativeStackScreenProps<RouteParams, 'SignIn'>) {
  const dispatch = useAppDispatch();
  const haptics = useHaptics();
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const registry = useAppSelector(userSelectors.getAccounts);
  const accounts = useMemo(
    () => sortAccountsByAddedAt(registry.filter((account) => account.userId !== '')),
    [registry],
  );
  const hasAccounts = accounts.length > 0;
  const canAddAccount = accounts.length < MAX_ACCOUNTS_PER_DEVICE;

  const [state, send] = useReducer(reduceSignIn, { hasAccounts }, startSignIn);
  const { page, username, password } = state;

  // An attempt ends with the user name that it was made for, and with the screen.
  const attempt = useRef<AbortController>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of the name that counts
  useEffect(() => () => attempt.current?.abort(), [username]);

  const begin = useStableCallback(() => {
    const { resetForm, showUsernameError, username: givenUsername } = route.params ?? {};
    const pendingUsername = takePendingSignInUsername();
    if (!resetForm && pendingUsername === null) return;
    attempt.current?.abort();
    send({
      type: 'reset',
      hasAccounts,
      username: normalizeLoginInput(givenUsername || pendingUsername),
      error: showUsernameError ? 'Incorrect username' : undefined,
    });
    if (resetForm) navigation.replaceParams(undefined);
  });
  useFocusEffect(begin);

  const isFirstStep = page.step === 'account' || (page.step === 'email' && !hasAccounts);
  const goBack = () => {
    if (!isFirstStep) send({ type: 'wentBack', hasAccounts });
    else if (navigation.canGoBack()) navigation.goBack();
  };
  const pressBack = useStableCallback(() => {
    if (!isFirstStep) goBack();
    return !isFirstStep;
  });
  useFocusEffect(useCallback(() => onBackButton(pressBack), [pressBack]));

  const run = async (
    step: SubmittingStep,
    sentPassword: string,
    start: (signal: AbortSignal) => Promise<SignInOutcome>,
  ) => {
    // One at a time: whoever tries another way has given the first one up.
    attempt.current?.abort();
    attempt.current = new AbortController();
    const outcome = await start(attempt.current.signal);
    if (outcome.kind === 'given-up') return;
    if (outcome.kind === 'signed-in') {
      if (outcome.notice) VorlixAlert.alert('Backup code used', outcome.notice);
      haptics.triggerSuccess();
      return;
    }
    const { failure } = outcome;
    send({ type: 'failed', failure, password: sentPassword });
    if (failure.kind === 'second-factor') return;
    haptics.triggerError();
    // The step that was sent has no place for such a text.
    if (failure.kind === 'message' && failure.field !== step) showErrorToast(failure.text);
  };

  const hasRoom = () => {
    const isRefused = isAuthenticated && !canAddAccount;
    if (isRefused) VorlixAlert.alert('Account limit', ACCOUNTS_LIMIT_ERROR_MESSAGE);
    return !isRefused;
  };

  const signIn = (factor?: SecondFactor) => {
    if (state.pending === 'password') return;
    if (isLockedOut(state, Date.now())) return send({ type: 'heldBack' });
    if (!hasRoom()) return;
    const plainPassword = password.trim();
    send({ type: 'submitted', password: plainPassword });
    void run(factor?.step ?? 'password', plainPassword, (signal) =>
      dispatch(signInWithPassword({ username, password: plainPassword, factor }, signal)),
    );
  };

  return {
    state,
    accounts,
    canAddAccount,
    /** The first screen of a signed-out device has nothing before it. */
    hasBackArrow: page.step !== 'email' || hasAccounts,
    goBack,

    selectAccount: (userId: string) => {
      if (userId !== activeUserId) switchActiveAccount(dispatch, userId);
      navigation.reset({ index: 0, routes: [{ name: Paths.Main }] });
    },
    chooseAnotherAccount: () => send({ type: 'anotherAccountChosen' }),
    changeUsername: (text: string) => send({ type: 'usernameChanged', username: text }),
    submitUsername: () => {
      if (getUsernameError(username) === undefined) analytics.logEmailInput();
      send({ type: 'usernameSubmitted' });
    },
    signUp: () => navigation.navigate(Paths.SignUp),

    changePassword: (text: string) => send({ type: 'passwordChanged', password: text }),
    submitPassword: () => {
      analytics.logPasswordInput();
      const refusal = LoginValidationSchema.validateField('password', { step: 'password', password });
      if (refusal === null) signIn();
      else send({ type: 'refused', field: 'password', text: refusal });
    },
    recoverAccount: () => navigation.navigate(Paths.Recovery, { username }),

    selectMethod: (method: SignInMethod) => send({ type: 'methodSelected', method }),
    confirmMethod: () => send({ type: 'methodConfirmed' }),
    submitCode: (code: string) => signIn({ step: 'code', code }),
    submitBackupCode: (backupCode: string) => signIn({ step: 'backup-code', backupCode }),
    submitPhrase: (phrase: string) => {
      if (state.pending === 'phrase' || !hasRoom()) return;
      send({ type: 'phraseSubmitted' });
      void run('phrase', password, (signal) =>
        dispatch(signInWithPhrase({ phrase, typedPassword: password.trim() }, signal)),
      );
    },
    tryAgain: () => send({ type: 'triedAgain' }),
  };
}
