import { type Ref, useImperativeHandle, useRef } from 'react';
import { useStore } from 'react-redux';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { findAccount, getFirstAccount } from '@/accounts/accountList';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { securityActions } from '../securitySlice';
import { SecurityPrompt, type SecurityPromptHandle } from './SecurityPrompt';
import { VerifyPasswordBottomSheet } from './VerifyPasswordBottomSheet';

export interface SecurePasswordVerificationHandle {
  /** Asks for a fingerprint or the PIN first, if the device has them. */
  present: () => void;
  /** Asks for the password at once, for callers that found the stored one to be outdated. */
  requestPassword: () => void;
  /** Closes everything without calling a callback. Resolves when it is off the screen. */
  dismiss: () => Promise<void>;
}

interface SecurePasswordVerificationProps {
  ref?: Ref<SecurePasswordVerificationHandle>;
  onPasswordVerified: (password: string) => void | Promise<void>;
  onCancel?: () => void;
  onForgotPassword?: () => void;
  /** The title of the password sheet. */
  title: string;
  description: string;
  /** The title of the PIN page. */
  securityTitle?: string;
  /** The text of the system's biometric prompt. */
  securityMessage?: string;
  /**
   * True when the PIN itself is being changed. Then no fingerprint is accepted, and only the password of the first
   * account on the device.
   */
  isForDevice?: boolean;
  /** False: the proof alone is enough. If no password is stored, the callback gets an empty text. */
  requirePassword?: boolean;
}

/** Asks the user to prove who they are, and hands the account password to the caller. */
export function SecurePasswordVerification({
  ref,
  onPasswordVerified,
  onCancel,
  onForgotPassword,
  title,
  description,
  securityTitle,
  securityMessage,
  isForDevice = false,
  requirePassword = true,
}: SecurePasswordVerificationProps) {
  const store = useStore<StoreState>();
  const prompt = useRef<SecurityPromptHandle>(null);
  const sheet = useRef<BottomSheetHandle>(null);
  const active = useAppSelector(({ user }) => findAccount(user.accounts, user.activeUserId));
  const first = useAppSelector(({ user }) => getFirstAccount(user.accounts));
  const asked = isForDevice ? first : active;
  const other = asked === active ? undefined : asked;
  /** The account on screen when the question was asked. */
  const account = useRef<AccountGuard>(undefined);
  /** The callback to call once the sheet has closed. */
  const report = useRef<() => void>(undefined);

  const openSheet = () => {
    report.current = onCancel;
    void sheet.current?.present();
  };
  const takePassword = (password: string) => {
    if (asked === first) store.dispatch(securityActions.resetVerificationFailedAttempts());
    report.current = () => {
      if (account.current?.isCurrent()) void onPasswordVerified(password);
      else onCancel?.();
    };
    void sheet.current?.dismiss();
  };
  const handOutStored = () => {
    const { password } = store.getState().user;
    if (!account.current?.isCurrent()) onCancel?.();
    else if (password || !requirePassword) void onPasswordVerified(password ?? '');
    else openSheet();
  };

  useImperativeHandle(ref, () => ({
    present: () => {
      account.current = guardAccount();
      prompt.current?.present();
    },
    requestPassword: () => {
      account.current = guardAccount();
      prompt.current?.dismiss();
      openSheet();
    },
    dismiss: async () => {
      report.current = undefined;
      prompt.current?.dismiss();
      await sheet.current?.dismiss();
    },
  }));

  return (
    <>
      <SecurityPrompt
        ref={prompt}
        isVerification
        allowBiometry={!isForDevice}
        title={securityTitle}
        message={securityMessage}
        onSuccess={handOutStored}
        onCancel={onCancel}
        onPasswordFallback={openSheet}
      />
      <BottomSheetComponent
        ref={sheet}
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel={title}
        onDismiss={() => {
          const tell = report.current;
          report.current = undefined;
          tell?.();
        }}
      >
        <VerifyPasswordBottomSheet
          title={title}
          description={
            other ? `${description}. Enter the password of ${getAccountDisplay(other).address}` : description
          }
          account={other}
          onForgotPassword={onForgotPassword}
          onClose={() => void sheet.current?.dismiss()}
          onSubmit={takePassword}
        />
      </BottomSheetComponent>
    </>
  );
}
