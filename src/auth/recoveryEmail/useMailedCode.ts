import { useReducer, useRef } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { useHaptics } from '@/ui/hooks';
import { showSuccessToast } from '@/ui/toasts';
import { useOneAtATime } from '../session/useOneAtATime';
import type { RecoveryEmailRecord } from '../types';
import { parseRecoveryEmailError, type RecoveryEmailError } from './recoveryEmailErrors';
import {
  initialRecoveryEmailState,
  type RecoveryEmailPage,
  type RecoveryEmailRequest,
  reduceRecoveryEmail,
} from './recoveryEmailState';
import { getRecoveryCooldownKey } from './resendCooldown';
import { useResendCooldown } from './useResendCooldown';

type Exchange = PromiseLike<{ error?: unknown }>;

interface MailedCodeOptions {
  /** Whose waits these are. */
  login: string;
  /** False for an account that is not signed in yet: whatever becomes of the one on screen, its answers count. */
  isOnScreen: boolean;
  /** Null while it is still to be chosen. */
  firstPage: RecoveryEmailPage | null;
  /** Where a code went before this screen was opened. */
  pendingAddress?: string;
  verify: (code: string) => Exchange;
  resend: () => Exchange;
  readStatus: () => Promise<RecoveryEmailRecord | undefined>;
  onVerified: () => void;
}

export type RequestOutcome =
  | { kind: 'done' }
  | { kind: 'failed'; error: RecoveryEmailError }
  /** The same is under way already, or another account is on screen by now. */
  | { kind: 'given-up' };

/** An address that is proved by a code mailed to it: for a new account, and for the one that is signed in. */
export function useMailedCode({
  login,
  isOnScreen,
  firstPage,
  pendingAddress = '',
  verify,
  resend,
  readStatus,
  onVerified,
}: MailedCodeOptions) {
  const haptics = useHaptics();
  const cooldown = useResendCooldown(getRecoveryCooldownKey(login));
  const [state, send] = useReducer(reduceRecoveryEmail, { ...initialRecoveryEmailState, page: firstPage });
  const codeAddress = state.sentTo || pendingAddress;

  const runOnce = useOneAtATime();
  const perform = async (what: RecoveryEmailRequest, exchange: () => Exchange): Promise<RequestOutcome> => {
    const guard = isOnScreen ? guardAccount() : null;
    const answer = await runOnce(what, () => {
      send({ type: 'requested', request: what });
      return exchange();
    });
    if (!answer || guard?.isCurrent() === false) return { kind: 'given-up' };
    send({ type: 'ended', request: what });
    const { error } = answer;
    return error ? { kind: 'failed', error: parseRecoveryEmailError(error) } : { kind: 'done' };
  };

  /** An answer may have been lost on its way: what the service refuses now, it may have done before. */
  const hasReached = async (status: RecoveryEmailRecord['status'], email: string): Promise<boolean> => {
    const record = await readStatus();
    return record?.status === status && record.email === email;
  };

  /** Where a code may have gone, as far as nobody has heard. A verified address hides from the status what it waits for. */
  const unheardOf = useRef('');

  const refuse = (step: 'email' | 'code', text?: string) => {
    send({ type: 'refused', step, text });
    haptics.triggerError();
  };

  const finish = () => {
    showSuccessToast('Your recovery email successfully set');
    onVerified();
  };

  return {
    state,
    send,
    cooldown,
    codeAddress,
    perform,
    refuse,

    /** Resolves to what went wrong, where something is left to be done about it. */
    requestCode: async (email: string, exchange: () => Exchange): Promise<RecoveryEmailError | null> => {
      const outcome = await perform('send', exchange);
      if (outcome.kind === 'given-up') return null;
      if (outcome.kind === 'failed') {
        const { error } = outcome;
        cooldown.applyError(error);
        const isSent =
          error.kind === 'cooldown' &&
          (unheardOf.current === email || (await hasReached('not_verified', email)));
        if (error.kind === 'network') unheardOf.current = email;
        if (!isSent) return error;
      }
      unheardOf.current = '';
      cooldown.markSent();
      send({ type: 'codeSent', address: email });
      return null;
    },

    handleCodeComplete: async (code: string) => {
      const outcome = await perform('verify', () => verify(code));
      if (outcome.kind === 'done') finish();
      if (outcome.kind !== 'failed') return;
      const { error } = outcome;
      cooldown.applyError(error);
      if (error.kind === 'noPendingVerification' && (await hasReached('verified', codeAddress))) finish();
      // The field itself counts down after too many attempts.
      else refuse('code', error.kind === 'tooManyAttempts' ? undefined : error.message);
    },

    handleResend: async () => {
      if (!cooldown.canSend || state.request === 'verify') return;
      send({ type: 'codeChanged', code: '' });
      const outcome = await perform('resend', resend);
      if (outcome.kind === 'done') cooldown.markSent();
      if (outcome.kind !== 'failed') return;
      const { error } = outcome;
      cooldown.applyError(error);
      if (error.kind !== 'noPendingVerification') {
        if (error.kind !== 'cooldown') send({ type: 'refused', step: 'code', text: error.message });
      } else if (await hasReached('verified', codeAddress)) {
        finish();
      } else {
        send({ type: 'addressEdited', address: state.sentTo });
        send({ type: 'refused', step: 'email', text: error.message });
      }
    },
  };
}
