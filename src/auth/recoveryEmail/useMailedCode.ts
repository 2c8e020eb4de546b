import { useReducer } from 'react';
import { sayUnknown, waitForEnd } from '@/api/changes';
import { useHaptics } from '@/ui/hooks';
import { showInfoToast, showSuccessToast } from '@/ui/toasts';
import { useOneAtATime } from '../session/useOneAtATime';
import {
  type AddressChange,
  type AddressOwner,
  changeAddress,
  mailAddressCode,
  mailCode,
  proveAddress,
} from './addressChanges';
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

interface MailedCodeOptions extends AddressOwner {
  /** Null while it is still to be chosen. */
  firstPage: RecoveryEmailPage | null;
  /** Where a code went before this screen was opened. */
  pendingAddress?: string;
  verify: (code: string) => Exchange;
  resend: () => Exchange;
  onVerified: () => void;
}

type RequestOutcome =
  | { kind: 'done' }
  | { kind: 'failed'; error: RecoveryEmailError }
  /** The same is under way already, or another account is on screen by now. */
  | { kind: 'given-up' };

const WHETHER: Record<RecoveryEmailRequest, string> = {
  send: 'the code was sent',
  resend: 'the code was sent',
  verify: 'your recovery email was set',
  remove: 'your recovery email was deleted',
};

/** An address that is proved by a code mailed to it: for a new account, and for the one that is signed in. */
export function useMailedCode({
  firstPage,
  pendingAddress = '',
  verify,
  resend,
  onVerified,
  ...owner
}: MailedCodeOptions) {
  const { login, readStatus } = owner;
  const haptics = useHaptics();
  const cooldown = useResendCooldown(getRecoveryCooldownKey(login));
  const [state, send] = useReducer(reduceRecoveryEmail, { ...initialRecoveryEmailState, page: firstPage });
  const codeAddress = state.sentTo || pendingAddress;

  const runOnce = useOneAtATime();
  const perform = async (what: RecoveryEmailRequest, change: AddressChange): Promise<RequestOutcome> => {
    const end = await runOnce(what, () => {
      send({ type: 'requested', request: what });
      return waitForEnd(changeAddress(owner, change), () => showInfoToast(sayUnknown(WHETHER[what])));
    });
    if (!end || end.kind === 'left') return { kind: 'given-up' };
    send({ type: 'ended', request: what });
    if (end.kind === 'done') return { kind: 'done' };
    return { kind: 'failed', error: parseRecoveryEmailError(end.error) };
  };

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
      const outcome = await perform('send', mailAddressCode(exchange, { email, resend, readStatus }));
      if (outcome.kind === 'given-up') return null;
      if (outcome.kind === 'failed') {
        const { error } = outcome;
        cooldown.applyError(error);
        return error;
      }
      cooldown.markSent();
      send({ type: 'codeSent', address: email });
      return null;
    },

    handleCodeComplete: async (code: string) => {
      const outcome = await perform(
        'verify',
        proveAddress(() => verify(code), codeAddress, readStatus),
      );
      if (outcome.kind === 'done') finish();
      if (outcome.kind !== 'failed') return;
      const { error } = outcome;
      cooldown.applyError(error);
      // The field itself counts down after too many attempts.
      refuse('code', error.kind === 'tooManyAttempts' ? undefined : error.message);
    },

    handleResend: async () => {
      if (!cooldown.canSend || state.request === 'verify') return;
      send({ type: 'codeChanged', code: '' });
      const outcome = await perform('resend', mailCode(resend));
      if (outcome.kind === 'done') cooldown.markSent();
      if (outcome.kind !== 'failed') return;
      const { error } = outcome;
      cooldown.applyError(error);
      if (error.kind !== 'noPendingVerification') {
        if (error.kind !== 'cooldown') send({ type: 'refused', step: 'code', text: error.message });
        return;
      }
      // Another device may have proved the address.
      const record = await readStatus();
      if (record?.status === 'verified' && record.email === codeAddress) return finish();
      send({ type: 'addressEdited', address: state.sentTo });
      send({ type: 'refused', step: 'email', text: error.message });
    },
  };
}
