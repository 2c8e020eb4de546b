import { useFocusEffect } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useEffect, useMemo, useReducer } from 'react';
import { canAddAccount, getNamedAccounts, sortAccountsByAddedAt } from '@/accounts/accountList';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { switchActiveAccount } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { Paths, type RouteParams } from '@/navigation/paths';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { useAccountsLimit } from '../newSession/useAccountsLimit';
import { LoginValidationSchema } from '../schemas';
import type { SignInMethod } from '../secondFactor';
import { useComplaint } from '../wizard/useComplaint';
import { type GivenFactor, type SignInOutcome, signInWithPassword, signInWithPhrase } from './signIn';
import type { SubmittingStep } from './signInFailure';
import { getUsernameError, isLockedOut, reduceSignIn, startSignIn } from './signInState';
import { useAttempt } from './useAttempt';
import { useInvitation } from './useInvitation';

/** The sign-in wizard's state, and the actions that its steps call. */
export function useSignIn({ navigation, route }: NativeStackScreenProps<RouteParams, 'SignIn'>) {
  const dispatch = useAppDispatch();
  const haptics = useHaptics();
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const registry = useAppSelector(userSelectors.getAccounts);
  const accounts = useMemo(() => sortAccountsByAddedAt(getNamedAccounts(registry)), [registry]);
  const hasAccounts = accounts.length > 0;
  const hasRoom = canAddAccount(registry);

  const [state, send] = useReducer(reduceSignIn, { hasAccounts }, startSignIn);
  const { page, username, password } = state;

  const attempt = useAttempt(username);
  const guardAccountsLimit = useAccountsLimit();

  const { openInvitation, endActivation, showEmailStep } = useInvitation({
    page,
    send,
    hasAccounts,
    attempt,
    openAbove: (invitation) => navigation.push(Paths.SignIn, { invitation }),
  });

  const begin = useStableCallback(() => {
    const { invitation, resetForm, showUsernameError, username: givenUsername } = route.params ?? {};
    if (invitation) {
      navigation.replaceParams(undefined);
      void openInvitation(invitation);
      return;
    }
    if (!resetForm) return;
    attempt.giveUp();
    send({
      type: 'reset',
      hasAccounts,
      username: normalizeLoginInput(givenUsername),
      error: showUsernameError ? 'Incorrect username' : undefined,
    });
    navigation.replaceParams(undefined);
  });
  // New parameters also count when they arrive while the screen is already in front.
  const { params } = route;
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useFocusEffect(useCallback(() => begin(), [begin, params]));

  // All accounts on the device may be signed out while the user is choosing one.
  const isChoiceGone = page.step === 'account' && !hasAccounts;
  useEffect(() => {
    if (isChoiceGone) send({ type: 'anotherAccountChosen' });
  }, [isChoiceGone]);

  const isFirstStep = page.step === 'account' || (page.step === 'email' && !hasAccounts);
  const handleBack = () => {
    if (page.step === 'invitation') attempt.giveUp();
    if (page.step === 'invite-expired') showEmailStep(page.address);
    else if (!isFirstStep) send({ type: 'wentBack', hasAccounts });
    else if (navigation.canGoBack()) navigation.goBack();
  };
  const pressBack = useStableCallback(() => {
    if (!isFirstStep) handleBack();
    return !isFirstStep;
  });
  useFocusEffect(useCallback(() => onBackButton(pressBack), [pressBack]));

  const { complain, takeBack } = useComplaint();
  const run = async (
    step: SubmittingStep,
    sentPassword: string,
    start: (signal: AbortSignal) => Promise<SignInOutcome>,
  ) => {
    takeBack();
    const outcome = await start(attempt.begin());
    if (outcome.kind === 'given-up') return;
    if (outcome.kind === 'signed-in') {
      if (outcome.notice) VorlixAlert.alert('Backup code used', outcome.notice);
      haptics.triggerSuccess();
      return;
    }
    if (outcome.kind === 'activation') {
      send({ type: 'activationStarted', context: outcome.context });
      return;
    }
    const { failure } = outcome;
    send({ type: 'failed', failure, password: sentPassword });
    if (failure.kind === 'second-factor') return;
    haptics.triggerError();
    // The text belongs to another step's field, or to none, so a toast shows it here.
    if (failure.kind === 'message' && failure.field !== step) {
      complain(failure.text);
    }
  };

  const onSubmit = (factor?: GivenFactor) => {
    if (state.pending === 'password') return;
    if (isLockedOut(state, Date.now())) return send({ type: 'heldBack' });
    if (!guardAccountsLimit()) return;
    const plainPassword = password.trim();
    send({ type: 'submitted', password: plainPassword });
    void run(factor?.step ?? 'password', plainPassword, (signal) =>
      dispatch(signInWithPassword({ username, password: plainPassword, factor }, signal)),
    );
  };

  return {
    state,
    accounts,
    canAddAccount: hasRoom,
    /** On a device without accounts no screen lies below the first step. */
    hasBackArrow: !isFirstStep || navigation.canGoBack(),
    handleBack,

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

    fillInAccount: (name: string) => send({ type: 'accountFilledIn', username: normalizeLoginInput(name) }),
    changePassword: (text: string) => send({ type: 'passwordChanged', password: text }),
    submitPassword: () => {
      analytics.logPasswordInput();
      const refusal = LoginValidationSchema.validateField('password', { step: 'password', password });
      if (refusal === null) onSubmit();
      else send({ type: 'refused', field: 'password', text: refusal });
    },
    recoverAccount: () => navigation.navigate(Paths.Recovery, { username }),

    selectMethod: (method: SignInMethod) => send({ type: 'methodSelected', method }),
    handleMethodSubmit: () => send({ type: 'methodConfirmed' }),
    editFactor: () => send({ type: 'factorEdited' }),
    submitCode: (code: string) => onSubmit({ step: 'code', code }),
    submitBackupCode: (backupCode: string) => onSubmit({ step: 'backup-code', backupCode }),
    onSubmitWithSeed: (phrase: string) => {
      if (state.pending === 'phrase' || !guardAccountsLimit()) return;
      send({ type: 'phraseSubmitted' });
      void run('phrase', password, (signal) =>
        dispatch(signInWithPhrase({ phrase, typedPassword: password.trim() }, signal)),
      );
    },
    endActivation,
    showEmailStep,
    tryAgain: () => send({ type: 'triedAgain' }),
  };
}
