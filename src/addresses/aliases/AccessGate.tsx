import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { userSelectors } from '@/accounts/userSelectors';
import { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from '@/auth';
import { SecurePasswordVerification, type SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { refetchAddresses } from './refetchAddresses';

const HAND_OVER_MS = 300;

export interface AccessRequest {
  title: string;
  description: string;
  /** Shown by the device's own prompt for fingerprint or face. */
  message: string;
  /** Called once the sheet has closed and the password is in the store: the caller may open its own sheet. */
  onVerified: (password: string) => void;
  onCancel?: () => void;
}

export interface AccessGateHandle {
  /** Asks for fingerprint or PIN where the device has them, else for the password. */
  ask: (request: AccessRequest) => void;
  /** Asks for the password again after a wrong one. */
  askAgain: (request: AccessRequest) => void;
}

/**
 * Asks the user to confirm the account before an address changes, and keeps the password for the next change. "Forgot
 * password" leads to a new one.
 */
export function AccessGate({ ref }: { ref: Ref<AccessGateHandle> }) {
  const dispatch = useAppDispatch();
  const login = useAppSelector(userSelectors.getLogin);
  const gate = useRef<SecurePasswordVerificationHandle>(null);
  const recovery = useRef<RecoveryBottomSheetHandle>(null);
  const [texts, setTexts] = useState<AccessRequest>();
  /** A ref beside the state: the gate may call back before the new request is drawn. */
  const request = useRef<AccessRequest>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const take = (next: AccessRequest) => {
    request.current = next;
    setTexts(next);
  };
  const goOn = (step: () => void) => {
    const guard = guardAccount();
    clearTimeout(timer.current);
    timer.current = setTimeout(() => guard.isCurrent() && step(), HAND_OVER_MS);
  };
  const recover = async () => {
    request.current?.onCancel?.();
    await gate.current?.dismiss();
    recovery.current?.open();
  };
  useImperativeHandle(ref, () => ({
    ask: (next) => {
      take(next);
      gate.current?.present();
    },
    askAgain: (next) => {
      take(next);
      goOn(() => gate.current?.requestPassword());
    },
  }));

  return (
    <>
      <SecurePasswordVerification
        ref={gate}
        title={texts?.title ?? ''}
        description={texts?.description ?? ''}
        securityTitle={texts?.title}
        securityMessage={texts?.message}
        onCancel={() => request.current?.onCancel?.()}
        onForgotPassword={() => void recover()}
        onPasswordVerified={(password) => {
          dispatch(userActions.setPassword(password));
          goOn(() => request.current?.onVerified(password));
        }}
      />
      <RecoveryBottomSheet
        ref={recovery}
        username={login}
        onClose={() => recovery.current?.close()}
        onSuccess={() => void dispatch(refetchAddresses())}
      />
    </>
  );
}
