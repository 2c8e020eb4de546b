/*
 * Joins three surfaces, the security prompt, the password sheet and the recovery sheet, into one
 * question for the account password. The order of steps lives in `createV2VUnlock`: each surface
 * reports its events there, and it answers by opening or closing another through the refs. A typed
 * password is first checked by `openOwnPhrase` and is reported to the caller only once the
 * password sheet has closed.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from '@/auth';
import { openOwnPhrase } from '@/auth/credentials/openOwnPhrase';
import { SecurityPrompt, type SecurityPromptHandle } from '@/auth/lock';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { PasswordForm } from '@/ui/inputs';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { createV2VUnlock } from './v2vUnlock';

/** The sheet before needs this time to close. */
const RECOVERY_DELAY_MS = 300;
/**
 * Kept outside the component so that each render passes the same array.
 */
const DETENTS = [0.6];

export interface SecureV2VPasswordBottomSheetHandle {
  present: () => void;
  /** Resolves when the prompt and the sheets have left the screen. */
  dismiss: () => Promise<void>;
}

interface SecureV2VPasswordBottomSheetProps {
  ref?: Ref<SecureV2VPasswordBottomSheetHandle>;
  /** Each presentation ends with exactly one of these two calls. */
  onPasswordVerified: (password: string) => void;
  onCancel: () => void;
}

/**
 * Proves that the user knows the account password before user-to-user mail is opened: by fingerprint or PIN where the
 * device has them, else by typing it. A user who has forgotten the password can set a new one here.
 */
export function SecureV2VPasswordBottomSheet({
  ref,
  onPasswordVerified,
  onCancel,
}: SecureV2VPasswordBottomSheetProps) {
  const store = useStore<StoreState>();
  const prompt = useRef<SecurityPromptHandle>(null);
  const passwordStep = useRef<BottomSheetHandle>(null);
  const recovery = useRef<RecoveryBottomSheetHandle>(null);
  const reportVerified = useStableCallback(onPasswordVerified);
  const reportCancelled = useStableCallback(onCancel);
  // Built once, on the first render, because it remembers which sheet is open. It keeps the
  // functions it got then, so they reach the sheets through refs and the caller through the two
  // stable callbacks.
  const [unlock] = useState(() =>
    createV2VUnlock({
      openPrompt: () => prompt.current?.present(),
      closePrompt: () => prompt.current?.dismiss(),
      openPasswordStep: () => void passwordStep.current?.present(),
      closePasswordStep: () => void passwordStep.current?.dismiss(),
      openRecovery: () => void setTimeout(() => recovery.current?.open(), RECOVERY_DELAY_MS),
      // Read from the store at the moment of need. The password is wanted after the prompt and
      // again after a recovery, when a value captured on the first render could be out of date.
      getStoredPassword: () => store.getState().user.password,
      onPasswordVerified: reportVerified,
      onCancel: reportCancelled,
    }),
  );
  useImperativeHandle(
    ref,
    () => ({
      present: unlock.present,
      dismiss: async () => {
        unlock.dismiss();
        // `unlock.dismiss` starts the closing but drops the promise, so this second call gives
        // something to wait for. The phase is still 'password' when the sheet reports that it
        // closed, so this way out counts as giving up and ends in `onCancel`.
        await passwordStep.current?.dismiss();
      },
    }),
    [unlock],
  );

  const login = useAppSelector(userSelectors.getLogin);
  return (
    <>
      <SecurityPrompt
        ref={prompt}
        title="Verify your identity"
        message="Confirm access to read message"
        onSuccess={unlock.promptProved}
        onCancel={unlock.promptCancelled}
        onPasswordFallback={unlock.promptAskedForPassword}
        onForgotPassword={unlock.promptForgotPassword}
      />
      <BottomSheetComponent
        ref={passwordStep}
        detents={DETENTS}
        accessibilityLabel="Enter your password"
        onDismiss={unlock.passwordStepClosed}
      >
        <SheetScrollView>
          <V2VPasswordBottomSheet
            onSubmit={unlock.passwordProved}
            onClose={() => void passwordStep.current?.dismiss()}
            onForgotPassword={unlock.passwordForgotten}
          />
        </SheetScrollView>
      </BottomSheetComponent>
      <RecoveryBottomSheet
        ref={recovery}
        username={login}
        onSuccess={unlock.recovered}
        onBeforeEmailRecovery={unlock.leftForEmailRecovery}
        onClose={unlock.recoveryClosed}
      />
    </>
  );
}

interface V2VPasswordBottomSheetProps {
  onSubmit: (password: string) => void;
  /**
   * Closes the sheet without a proved password, which `passwordStepClosed` reports as cancelled.
   */
  onClose: () => void;
  onForgotPassword: () => void;
}

function V2VPasswordBottomSheet({ onSubmit, onClose, onForgotPassword }: V2VPasswordBottomSheetProps) {
  const dispatch = useAppDispatch();
  const username = useAppSelector(userSelectors.getMainAddress) ?? '';
  const submit = async (typed: string) => {
    // The password of an account never begins or ends with white space.
    const password = typed.trim();
    // Null means that the password did not open the account's phrase. Throwing keeps the sheet
    // open and `onSubmit` uncalled, so the user can try again.
    if ((await dispatch(openOwnPhrase(password))) === null) {
      throw new Error('Incorrect password. Please try again.');
    }
    // Hands on the trimmed password, the one that was just checked, not the text as typed.
    onSubmit(password);
  };
  return (
    <PasswordForm
      title="Enter your password"
      text="To open Vorlix encrypted emails, you need to enable secure mode by entering the password for your account."
      username={username}
      submitTitle="Submit"
      onSubmit={submit}
      onClose={onClose}
      onForgotPassword={onForgotPassword}
    />
  );
}
