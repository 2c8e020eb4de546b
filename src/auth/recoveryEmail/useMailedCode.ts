import { useReducer } from 'react';
import { isNotSent, notSent, waitForEnd } from '@/api/changes';
import { useHaptics } from '@/ui/hooks';
import { showInfoToast, showSuccessToast } from '@/ui/toasts';
import { useOneAtATime } from '../wizard/useOneAtATime';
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
import { noteAnswer, useResendCooldown } from './useResendCooldown';

type Exchange = PromiseLike<{ error?: unknown }>;

interface MailedCodeOptions extends AddressOwner {
  /** Null if the caller chooses it later. */
  firstPage: RecoveryEmailPage | null;
  /** The address that got a code before this screen was opened. */
  pendingAddress?: string;
  verify: (code: string) => Exchange;
  resend: () => Exchange;
  onVerified: () => void;
}

type RequestOutcome =
  | { kind: 'done' }
  | { kind: 'failed'; error: RecoveryEmailError }
  /** The same request is still running, the user has switched accounts, or the result can't be known. */
  | { kind: 'given-up' };

const WHETHER: Record<RecoveryEmailRequest, string> = {
  send: 'the code was sent',
  resend: 'the code was sent',
  verify: 'your recovery email was set',
  remove: 'your recovery email was deleted',
};

/** Sets a recovery address and proves it by a mailed code, for a new account or the one on screen. */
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

  const resendCode = () => noteAnswer(cooldown, resend());

  const runOnce = useOneAtATime();
  const perform = async (what: RecoveryEmailRequest, change: AddressChange): Promise<RequestOutcome> => {
    const end = await runOnce(what, () => {
      send({ type: 'requested', request: what });
      return waitForEnd(changeAddress(owner, change), (say) => showInfoToast(say(WHETHER[what])));
    });
    if (!end || end.kind === 'left') return { kind: 'given-up' };
    send({ type: 'ended', request: what });
    if (end.kind === 'done') return { kind: 'done' };
    if (end.kind === 'unclear' || isNotSent(end.error)) return { kind: 'given-up' };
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

    /** Resolves to the error, or null if the caller has nothing to do. */
    requestCode: async (email: string, exchange: () => Exchange): Promise<RecoveryEmailError | null> => {
      const mailing = mailAddressCode(() => noteAnswer(cooldown, exchange()), { email, readStatus });
      const outcome = await perform('send', {
        ...mailing,
        // Before its turn another address may have got a code. This one then has to wait, as the button shows.
        send: async () => (cooldown.mustWait() ? notSent() : mailing.send()),
      });
      if (outcome.kind === 'failed') return outcome.error;
      if (outcome.kind === 'done') send({ type: 'codeSent', address: email });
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
      // After too many attempts the field shows a countdown in place of an error.
      refuse('code', error.kind === 'tooManyAttempts' ? undefined : error.message);
    },

    handleResend: async () => {
      if (!cooldown.canSend || state.request === 'verify') return;
      send({ type: 'codeChanged', code: '' });
      const outcome = await perform('resend', mailCode(resendCode));
      if (outcome.kind !== 'failed') return;
      const { error } = outcome;
      if (error.kind !== 'noPendingVerification') {
        if (error.kind !== 'cooldown') send({ type: 'refused', step: 'code', text: error.message });
        return;
      }
      // The user may have proved the address on another device.
      const record = await readStatus();
      if (record?.status === 'verified' && record.email === codeAddress) return finish();
      send({ type: 'addressEdited', address: state.sentTo });
      send({ type: 'refused', step: 'email', text: error.message });
    },
  };
}
