/*
 * Drives the emailed-code part of account recovery on behalf of the wizard. The hook reads the
 * reducer's state and reports back through `send`, which moves the wizard on. Both requests run
 * through `perform`, which puts `requested` and `answered` around them. They also share the
 * cooldown: mailing notes its answer there, and a refused code applies its error to it.
 */
import type { Dispatch } from 'react';
import { NO_ACCOUNT } from '@/accounts/accountGuard';
import { carryOut, waitForEnd } from '@/api/changes';
import { describeGateFailure, formatRetryWait } from '@/api/identity/failures';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics } from '@/ui/hooks';
import { authApi } from '../authApi';
import { mailCode } from '../recoveryEmail/addressChanges';
import {
  parseRecoveryEmailError,
  RECOVERY_EMAIL_GENERIC_ERROR,
  type RecoveryEmailErrorKind,
} from '../recoveryEmail/recoveryEmailErrors';
import { getRecoveryCooldownKey } from '../recoveryEmail/resendCooldown';
import { noteAnswer, useResendCooldown } from '../recoveryEmail/useResendCooldown';
import { useComplaint } from '../wizard/useComplaint';
import { useOneAtATime } from '../wizard/useOneAtATime';
import type { RecoveryAction, RecoveryState } from './recoveryState';

const { initiateRecoveryEmail, verifyRecoveryEmailCode } = authApi.endpoints;
/**
 * Keeps these mutations out of RTK Query's cache in the store, so the reset token and the errors
 * reach this hook through the awaited answer.
 */
const UNTRACKED = { track: false };

/** After these errors the user needs to type the mailed code again, not only the authenticator's. */
const SPENT: readonly RecoveryEmailErrorKind[] = [
  'tooManyAttempts',
  'invalidRequest',
  'invalidCode',
  'codeExpired',
  'noPendingVerification',
];

/**
 * Asks the service to mail a code to the recovery address, and exchanges the typed code for a token that allows new
 * keys.
 */
export function useEmailCode(username: string, state: RecoveryState, send: Dispatch<RecoveryAction>) {
  const dispatch = useAppDispatch();
  const haptics = useHaptics();
  const cooldown = useResendCooldown(getRecoveryCooldownKey(username), 'reset');
  const { page, request, heldCode } = state;

  const { complain, takeBack } = useComplaint();
  const runOnce = useOneAtATime();
  // Takes back the earlier complaint before anything is sent. The exchange has to resolve even
  // when the service refuses, because a rejection would skip `answered`.
  const perform = <Answer>(request: 'send' | 'verify', exchange: () => PromiseLike<Answer>) =>
    runOnce(request, async () => {
      takeBack();
      send({ type: 'requested', request });
      const answer = await exchange();
      send({ type: 'answered', request });
      return answer;
    });

  /** True if the service has mailed a code, now or within the last minute. */
  const sendRecoveryCode = async (): Promise<boolean> => {
    // A function, not a request already under way, because `mailCode` may send it a second time to
    // learn what became of the first.
    const request = () =>
      noteAnswer(cooldown, dispatch(initiateRecoveryEmail.initiate({ username }, UNTRACKED)));
    const subjects = [`recovery code of ${username}`];
    const end = await perform('send', () =>
      waitForEnd(carryOut({ subjects, guard: NO_ACCOUNT, ...mailCode(request) }), (say) =>
        complain(say('the code was sent')),
      ),
    );
    // With no end, or an unclear one, the caller must not open the code step as if a code had been
    // mailed.
    if (!end || end.kind === 'unclear') return false;
    if (end.kind !== 'failed') return true;
    const { kind, message } = parseRecoveryEmailError(end.error);
    // The earlier code is still valid, whether another device or a repeated request asked for it.
    if (kind === 'cooldown') return true;
    // A rate limit brings its own wording, and other kinds get the generic text. A description of
    // a gate failure takes precedence over both.
    const ownText = kind === 'rateLimited' ? message : RECOVERY_EMAIL_GENERIC_ERROR;
    complain(describeGateFailure(end.error) ?? ownText);
    return false;
  };

  return {
    cooldown,
    // If sending is allowed, the step opens after a code was mailed. If not, but a valid code is
    // out, it opens without another request. Otherwise the user is told how long to wait, or gets
    // the generic text when the wait formats to nothing.
    handleConfirmEmailRecovery: async () => {
      if (cooldown.canSend) {
        if (await sendRecoveryCode()) send({ type: 'codeExpected' });
      } else if (cooldown.hasValidCode) {
        send({ type: 'codeExpected' });
      } else {
        const wait = formatRetryWait(cooldown.secondsLeft);
        complain(wait ? `Too many requests. Try again in ${wait}` : RECOVERY_EMAIL_GENERIC_ERROR);
      }
    },
    handleResendCode: async () => {
      // A resend during a check would empty the field whose digits are being checked.
      if (!cooldown.canSend || request === 'verify') return;
      send({ type: 'codeChanged', code: '' });
      await sendRecoveryCode();
    },
    handleCodeComplete: async (entered: string) => {
      // On the two-factor step the typed digits are the authenticator's, and `heldCode` is the
      // emailed code kept from the step before. With 111111 held and 222222 typed, the request
      // carries `code` 111111 and `token2fa` 222222.
      const codes =
        page.step === 'email-two-factor' ? { code: heldCode, token2fa: entered } : { code: entered };
      const answer = await perform('verify', () =>
        dispatch(verifyRecoveryEmailCode.initiate({ username, ...codes }, UNTRACKED)),
      );
      if (!answer) return;
      const { data, error } = answer;
      // A reply without a token goes on to the failure path below.
      if (data?.resetToken) return send({ type: 'codeAccepted', resetToken: data.resetToken });

      const failure = parseRecoveryEmailError(error);
      if (failure.kind === 'twoFactorRequired') {
        // Not a refusal: the emailed code is put into the state, because the next request needs it
        // again beside the authenticator's.
        return send({ type: 'twoFactorRequired', emailCode: codes.code });
      }
      cooldown.applyError(failure);
      haptics.triggerError();
      // `codeExpired` is in `SPENT` and makes `isAnewNeeded` true; `rateLimited` isn't and leaves
      // it false.
      send({
        type: 'codeRefused',
        // After too many attempts the field shows a countdown in place of an error.
        error: failure.kind === 'tooManyAttempts' ? undefined : failure.message,
        isAnewNeeded: SPENT.includes(failure.kind),
      });
    },
  };
}
