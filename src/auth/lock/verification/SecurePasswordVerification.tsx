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
  /** By finger or PIN first, where the device has them. */
  present: () => void;
  /** By the password at once: for callers whose stored one turned out to be old. */
  requestPassword: () => void;
  /** Reports nothing. Resolves when nothing of it is on screen any more. */
  dismiss: () => Promise<void>;
}

interface SecurePasswordVerificationProps {
  ref?: Ref<SecurePasswordVerificationHandle>;
  onPasswordVerified: (password: string) => void | Promise<void>;
  onCancel?: () => void;
  onForgotPassword?: () => void;
  /** Of the password sheet. */
  title: string;
  description: string;
  /** Of the PIN page. */
  securityTitle?: string;
  /** Of the system's biometric prompt. */
  securityMessage?: string;
  /** The PIN itself is at stake: no finger stands for it, and no password but that of the device's first account. */
  isForDevice?: boolean;
  /** False: the proof is enough, and an empty text stands for a password that is not stored. */
  requirePassword?: boolean;
}

/** Proves that the account's owner is there, and yields the account password. */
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
  /** For whom something is confirmed. */
  const account = useRef<AccountGuard>(undefined);
  /** What is reported once the sheet has closed. */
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
