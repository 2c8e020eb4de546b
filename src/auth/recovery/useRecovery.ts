/*
 * Ties the recovery wizard's reducer to navigation, analytics and the two ways of restoring an
 * account: with its present phrase, or with the token that an emailed code has earned. The steps
 * call the returned handlers, which send actions to the reducer, and the reducer decides the page.
 * Both ways go through `submit` of `useSentKeys`, which hands the keys to a `sendKeys` callback,
 * and each then sorts its own failures. The returned `handleBack` also serves the system back
 * button.
 */
import { useFocusEffect } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useReducer } from 'react';
import { useStore } from 'react-redux';
import { getCredentialName, normalizeLoginInput } from '@/accounts/loginIdentity';
import { analytics } from '@/analytics';
import { type ChangeEnd, waitForEnd } from '@/api/changes';
import { Paths, type RouteParams } from '@/navigation/paths';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { useSentKeys } from '../credentials/useSentKeys';
import { makeSeedPhrase } from '../credentials/walletCredentials';
import { dropResetAccount, pauseResetAccountPush } from '../signOut/deviceLogout';
import { useGetRecoveryEmailStatusQuery } from '../userApi';
import { confirmLeaving } from '../wizard/confirmLeaving';
import { describeRecoveryFailure, isPhraseWrong, RECOVERY_FAILED } from './recoverWithPhrase';
import { getNewPhrase, reduceRecovery, startRecovery } from './recoveryState';
import {
  describeTokenFailure,
  isLoginUnknown,
  isTokenRefused,
  restoreWithPhrase,
  restoreWithToken,
} from './restoreAccount';
import { isCurrentResetAccountPassword, SAME_PASSWORD_ERROR } from './samePassword';
import { useEmailCode } from './useEmailCode';

const SUBMISSION = { failureText: RECOVERY_FAILED, whether: 'your password was changed' };

/** The recovery wizard's state, and the actions that its steps call. */
export function useRecovery({ navigation, route }: NativeStackScreenProps<RouteParams, 'Recovery'>) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const { username, method, userId = '' } = route.params ?? {};
  const login = normalizeLoginInput(username);
  /** The account may also be signed in on this device. */
  const account = { userId, username: login };
  const isByEmail = method === 'email';
  const [state, send] = useReducer(reduceRecovery, { isByEmail }, startRecovery);
  const { page, request } = state;
  const { submit, complain, isPending, isUnknown } = useSentKeys();
  const emailCode = useEmailCode(login, state, send);

  // Without a `userId` in the route the account never counts as active, whatever the store holds.
  const isActive = useAppSelector(({ user }) => userId !== '' && user.activeUserId === userId);
  // The query names no account, so for an inactive one it would bring the address of somebody
  // else's account.
  const { data: recoveryEmail } = useGetRecoveryEmailStatusQuery(undefined, { skip: !isActive });

  /** Turns off the account's push messages while its password changes, and on again if the change fails. */
  const pausePushForReset = async (work: () => Promise<ChangeEnd>) => {
    // The pause has to be complete before `work` sends the new keys.
    const undo = await dispatch(pauseResetAccountPush(account));
    const end = await work();
    // Not awaited, so the caller gets its end at once. The undo waits for the final outcome and
    // runs for any kind but `done`.
    void waitForEnd(end).then(({ kind }) => kind !== 'done' && undo());
    return end;
  };
  const finish = (by: 'phrase' | 'email') => {
    analytics.logPasswordRecoveryComplete(by);
    send({ type: 'restored' });
  };
  const goToSignIn = (params: RouteParams['SignIn']) => navigation.popTo(Paths.SignIn, params);

  const submitRecoveryForm = async (password: string) => {
    // Blanks around a typed phrase are dropped once, so that `submit` and `restoreWithPhrase` work
    // with the same text.
    const phrase = state.phrase.trim();
    const end = await submit({
      ...SUBMISSION,
      phrase,
      password,
      sendKeys: (keys, wizard) =>
        pausePushForReset(() => dispatch(restoreWithPhrase({ account, phrase, keys, wizard }))),
    });
    if (end?.kind === 'done') finish('phrase');
    // An empty or unclear end stops here: only a definite failure may be reported as one.
    if (end?.kind !== 'failed') return;
    // A wrong phrase is shown on its step through the reducer, an unknown login leads back to the
    // sign-in form with an error at the username, and other failures are told in place.
    if (isPhraseWrong(end.error)) send({ type: 'phraseRefused' });
    else if (isLoginUnknown(end.error)) {
      goToSignIn({ resetForm: true, showUsernameError: true, username: login });
    } else complain(describeRecoveryFailure(end.error));
  };

  // Unlike in `submitRecoveryForm`, the phrase is a new one. Token, password and phrase all come
  // from the state, so the code and password steps must have filled it before.
  const handleEmailReset = async () => {
    const { resetToken, newPassword } = state;
    const phrase = getNewPhrase(state);
    const end = await submit({
      ...SUBMISSION,
      phrase,
      password: newPassword,
      sendKeys: (keys, wizard) =>
        pausePushForReset(() => dispatch(restoreWithToken({ account, phrase, keys, wizard }, resetToken))),
    });
    if (end?.kind === 'done') finish('email');
    if (end?.kind !== 'failed') return;
    if (isTokenRefused(end.error)) send({ type: 'tokenRefused' });
    else complain(describeTokenFailure(end.error));
  };

  const leave = () => goToSignIn({ resetForm: true, username: login });
  // A recovery that is given up goes through `leave` alone and doesn't drop the account.
  const handleSignIn = () => {
    dispatch(dropResetAccount(account));
    leave();
  };

  // The email warning is the first page only when the route asked for email. Reached from the
  // method page, it goes back to that page instead of leaving the screen.
  const isFirstStep = page.step === 'method' || (page.step === 'email-warning' && isByEmail);
  // A submission with an unknown outcome doesn't lock the user in; going back then asks for
  // confirmation. Mailing a code doesn't block going back either.
  const isBusy = (isPending && !isUnknown) || request === 'verify';
  // Returns true on every path, which tells the system that the press was handled. Otherwise the
  // default back action would follow as well.
  const handleBack = useStableCallback(() => {
    if (isBusy) return true;
    if (page.step === 'success') handleSignIn();
    else if (isUnknown) confirmLeaving(leave, 'password');
    else if (!isFirstStep) send({ type: 'wentBack' });
    else if (navigation.canGoBack()) navigation.goBack();
    // No screen is left below: the last account has left the device.
    else leave();
    return true;
  });
  // Bound while this screen has focus. The callback needs a stable identity, because
  // `useFocusEffect` runs its effect again whenever it gets a new function.
  useFocusEffect(useCallback(() => onBackButton(handleBack), [handleBack]));

  return {
    state,
    send,
    ...emailCode,
    login,
    /** The address that the file with the new phrase names. */
    address: getCredentialName(login),
    recoveryAddress: recoveryEmail?.status === 'verified' ? recoveryEmail.email : undefined,
    isPending,
    hasBackArrow: page.step !== 'success' && (!isPending || isUnknown),
    handleBack,
    handleMethodSubmit: () => {
      analytics.logPasswordRecoveryStart(state.selectedMethod);
      send({ type: 'methodChosen' });
    },
    // Reads the store at the moment of the check, so the password is compared with the latest user
    // state.
    validatePassword: (password: string) =>
      isCurrentResetAccountPassword(getState().user, account, password) ? SAME_PASSWORD_ERROR : undefined,
    submitRecoveryForm,
    // A phrase that was generated earlier is kept when the user comes back to choose another
    // password, so a copy already saved stays right. If no phrase can be made, the step stays open
    // with a complaint.
    choosePassword: (password: string) => {
      const generatedPhrase = state.generatedPhrase || makeSeedPhrase();
      if (generatedPhrase) send({ type: 'passwordChosen', password, generatedPhrase });
      else complain(RECOVERY_FAILED);
    },
    handleEmailReset,
    // Ignored during a check, whose answer would otherwise arrive after the user has moved to the
    // phrase.
    preferPhrase: () => {
      if (request !== 'verify') send({ type: 'phrasePreferred' });
    },
    handleSignIn,
  };
}
