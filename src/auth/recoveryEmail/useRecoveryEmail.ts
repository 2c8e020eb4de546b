/*
 * Runs the screen on which a user sets, changes or deletes the recovery email. The password gate
 * comes first: `passGate` stores the password and marks the user as proved, and an effect then
 * hands the freshly read status to the reducer while no page is chosen. Sending and deleting go
 * through `useMailedCode`, whose reducer state is shared here. An action that finds no stored
 * password is kept as `pendingAction` while the gate asks, and starts again from its first check
 * once the gate is passed.
 */
import { useFocusEffect } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { userSelectors } from '@/accounts/userSelectors';
import type { RouteParams } from '@/navigation/paths';
import { onBackButton } from '@/platform/backButton';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { useStableCallback } from '@/ui/hooks';
import { showSuccessToast } from '@/ui/toasts';
import { onProfileReceived } from '../receiveProfile';
import { useGetRecoveryEmailStatusQuery, userApi } from '../userApi';
import { useComplaint } from '../wizard/useComplaint';
import { askRecoveryStatus, removeAddress } from './addressChanges';
import type { RecoveryEmailError } from './recoveryEmailErrors';
import { dismissRecoveryEmailNudge } from './recoveryEmailNudge';
import { hasStepBefore, type ProtectedAction } from './recoveryEmailState';
import { normalizeRecoveryEmail, validateRecoveryEmail } from './recoveryEmailValidation';
import { useMailedCode } from './useMailedCode';
import { usePasswordGate } from './usePasswordGate';

const requests = userApi.endpoints;
/** Keeps codes and the password's hash out of the request cache. */
const UNTRACKED = { track: false };

/**
 * Errors that the email field shows itself. Other failures of a send go to `handleFailure`.
 */
const FIELD_ERRORS: readonly RecoveryEmailError['kind'][] = [
  'ownAddress',
  'disposableEmail',
  'invalidEmail',
  'rateLimited',
];

export function useRecoveryEmail({ navigation }: NativeStackScreenProps<RouteParams, 'RecoveryEmail'>) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const login = useAppSelector(userSelectors.getLogin);
  const status = useGetRecoveryEmailStatusQuery(undefined, { refetchOnMountOrArgChange: true });
  const record = status.data;
  // Decides which endpoint `sendCode` calls, and goes to the reducer's rules for stepping back.
  const isChange = record?.status === 'verified';

  /** The user may have left this screen before the answer came. */
  const close = () => {
    if (navigation.isFocused()) navigation.goBack();
  };
  const readStatus = () => dispatch(askRecoveryStatus());
  const mailedCode = useMailedCode({
    login,
    isOnScreen: true,
    firstPage: null,
    pendingAddress: record?.email,
    verify: (code) => dispatch(requests.verifyRecoveryEmail.initiate({ code }, UNTRACKED)),
    resend: () => dispatch(requests.resendRecoveryEmailCode.initiate(undefined, UNTRACKED)),
    readStatus,
    onVerified: close,
  });
  const { state, send, cooldown, codeAddress, perform, refuse } = mailedCode;
  const { page, address, pendingAction } = state;

  const [isProved, setProved] = useState(false);
  // A record from the cache may be present while the new one is still loading. Waiting for
  // `isFetching` to end keeps the first page from being chosen by the old one.
  const isStepDue = isProved && page === null && record !== undefined && !status.isFetching;
  useEffect(() => {
    if (isStepDue) send({ type: 'statusRead', record });
  }, [isStepDue, record, send]);

  /**
   * The profile is read again when another device has changed it. The address may have changed, too, and the one that
   * waits for its code.
   */
  const followOthers = useStableCallback(async () => {
    // `sentTo` and `record` both belong to the render in which the call began, so the event pairs
    // the situation before the read with the answer. Without an answer nothing is sent.
    const { sentTo } = state;
    const present = await readStatus();
    if (present) send({ type: 'statusFollowed', present, former: record, sentTo });
  });
  useEffect(() => onProfileReceived(() => void followOthers()), [followOthers]);

  // The action is noted before the gate opens, because `passGate` reads it to know what to resume.
  const askForPassword = (action: ProtectedAction) => {
    send({ type: 'passwordAsked', action });
    gate.request();
  };
  const hasPassword = () => Boolean(getState().user.password);
  /** Read just before a request is sent, because the user may have changed the password while it waited. */
  const getHashedPassword = () => hashSHA256((getState().user.password ?? '').trim());

  const { complain, takeBack } = useComplaint();
  // A wrong password is removed from the store first, since `hasPassword` would otherwise let the
  // retry through with it. For example, a failed send notes 'send', the gate asks, and `passGate`
  // stores the new password and calls `sendCode` again.
  const handleFailure = (action: ProtectedAction, { kind, message }: RecoveryEmailError) => {
    if (kind === 'incorrectPassword') {
      dispatch(userActions.clearPassword());
      askForPassword(action);
      return;
    }
    complain(message);
    // These two kinds contradict the record on which the screen is based, so the status is fetched
    // again.
    if (kind !== 'alreadySet' && kind !== 'notVerified') return;
    void status.refetch();
    send({ type: 'statusDoubted' });
  };

  const sendCode = async () => {
    if (!cooldown.canSend) return;
    // The address is checked before the password is asked for, so nobody has to type a password
    // for an address that is refused anyway.
    const invalid = validateRecoveryEmail(address);
    if (invalid !== undefined) return refuse('email', invalid);
    if (!hasPassword()) return askForPassword('send');

    takeBack();
    const email = normalizeRecoveryEmail(address);
    const endpoint = isChange ? requests.changeRecoveryEmail : requests.setRecoveryEmail;
    const error = await mailedCode.requestCode(email, () =>
      dispatch(endpoint.initiate({ email, password: getHashedPassword() }, UNTRACKED)),
    );
    // The button shows the cooldown.
    if (!error || error.kind === 'cooldown') return;
    if (FIELD_ERRORS.includes(error.kind)) refuse('email', error.message);
    else handleFailure('send', error);
  };

  const removeEmail = async () => {
    if (!hasPassword()) return askForPassword('remove');
    takeBack();
    const remove = () =>
      dispatch(requests.removeRecoveryEmail.initiate({ password: getHashedPassword() }, UNTRACKED));
    const outcome = await perform('remove', removeAddress(remove, readStatus));
    if (outcome.kind === 'failed') handleFailure('remove', outcome.error);
    // An outcome of 'given-up' ends here without a message and leaves the screen open.
    if (outcome.kind !== 'done') return;
    showSuccessToast('Recovery email deleted');
    close();
  };

  // The password has to be in the store before the pending action runs, because both actions look
  // it up there. `pendingAction` is the value from the last render, so it can still be read after
  // `passwordSettled` is sent.
  const passGate = useStableCallback((password: string) => {
    dispatch(userActions.setPassword(password));
    setProved(true);
    const { activeUserId } = getState().user;
    if (activeUserId) dismissRecoveryEmailNudge(activeUserId);
    send({ type: 'passwordSettled' });
    if (pendingAction === 'send') void sendCode();
    if (pendingAction === 'remove') void removeEmail();
  });
  // Cancelling the first question leaves the screen. Once the user is proved, cancelling a later
  // one just drops the pending action.
  const leaveGate = useStableCallback(() => {
    send({ type: 'passwordSettled' });
    if (!isProved) close();
  });
  const gate = usePasswordGate({ navigation, onPassed: passGate, onLeft: leaveGate });

  const handleBack = useStableCallback(() => {
    if (hasStepBefore(state, isChange)) send({ type: 'wentBack', isChange });
    else navigation.goBack();
    return true;
  });
  // The effect runs again whenever its callback changes, so `useCallback` keeps the back handler
  // from being registered anew on each render.
  useFocusEffect(useCallback(() => onBackButton(handleBack), [handleBack]));

  return {
    ...mailedCode,
    verifiedAddress: record?.email ?? '',
    login,
    gate,
    isStatusMissing: isProved && page === null && status.isError && !status.isFetching,
    readStatus: () => void status.refetch(),
    handleBack,
    sendCode,
    editAddress: () => {
      // On the code page the user corrects the address that is waiting for its code. Elsewhere the
      // field starts with the recorded address, or empty.
      const known = page?.step === 'code' ? codeAddress : (record?.email ?? '');
      send({ type: 'addressEdited', address: known });
    },
    confirmRemoval: () =>
      VorlixAlert.alert(
        'Delete recovery email?',
        'You’ll only be able to recover your account with seed phrase.',
        [
          { text: 'Cancel', style: 'cancel' },
          { text: 'Delete', style: 'destructive', onPress: () => void removeEmail() },
        ],
      ),
  };
}
