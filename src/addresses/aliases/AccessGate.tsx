import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { SecurePasswordVerification, type SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';

const HAND_OVER_MS = 300;

export interface AccessRequest {
  title: string;
  description: string;
  /** Of the system's prompt. */
  message: string;
  /** The password is kept, and the next sheet can open. */
  onVerified: (password: string) => void;
  onCancel?: () => void;
  /** Where the password can be set anew; elsewhere the user is told to wait for it. */
  onForgotPassword?: () => void;
}

export interface AccessGateHandle {
  /** By finger or PIN first, where the device has them. */
  ask: (request: AccessRequest) => void;
  /** By the password alone, a moment after the one before was refused. */
  askAgain: (request: AccessRequest) => void;
}

/** Proves that the account's owner is there before an address changes, and keeps the password for the next change. */
export function AccessGate({ ref }: { ref: Ref<AccessGateHandle> }) {
  const dispatch = useAppDispatch();
  const gate = useRef<SecurePasswordVerificationHandle>(null);
  const [texts, setTexts] = useState<AccessRequest>();
  /** Ahead of what is drawn: the gate opens with the very call that names the request. */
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
    <SecurePasswordVerification
      ref={gate}
      title={texts?.title ?? ''}
      description={texts?.description ?? ''}
      securityTitle={texts?.title}
      securityMessage={texts?.message}
      onCancel={() => request.current?.onCancel?.()}
      onForgotPassword={() => {
        gate.current?.dismiss();
        request.current?.onCancel?.();
        if (request.current?.onForgotPassword) request.current.onForgotPassword();
        else VorlixAlert.alert('Coming Soon', 'Password recovery is coming soon');
      }}
      onPasswordVerified={(password) => {
        dispatch(userActions.setPassword(password));
        goOn(() => request.current?.onVerified(password));
      }}
    />
  );
}
