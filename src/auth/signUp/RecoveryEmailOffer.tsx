/*
 * Lets the user add a recovery address to a new account in two steps, entering the address and
 * then the mailed code. `useMailedCode` holds the page, the inputs, the cooldown and the running
 * request. This component supplies the requests, checks the address and shows the step that fits
 * the state.
 */
import { useEffect } from 'react';
import { hashSHA256 } from '@/accounts/keys';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { authApi } from '../authApi';
import { normalizeRecoveryEmail, validateRecoveryEmail } from '../recoveryEmail/recoveryEmailValidation';
import { useMailedCode } from '../recoveryEmail/useMailedCode';
import type { NewAccount } from '../types';
import { RecoveryEmailStep } from './steps/RecoveryEmailStep';
import { RecoveryVerifyStep } from './steps/RecoveryVerifyStep';

const requests = authApi.endpoints;
/**
 * Untracked mutations leave no entry in the store, so their results are read from the returned
 * promises.
 */
const UNTRACKED = { track: false };

interface RecoveryEmailOfferProps {
  /** It isn't signed in on this device yet, so each request carries its own user id and token. */
  account: NewAccount;
  /** The new account's own address. */
  email: string;
  /**
   * Plain text as typed; it is hashed just before it is sent.
   */
  password: string;
  /** Called when the step for the address or the one for the code appears. */
  onStep: (step: 'email' | 'code') => void;
  /**
   * Also called when the user skips or submits no address, so it doesn't mean that an address was
   * set.
   */
  onDone: () => void;
}

/** Offers a recovery address for the new account. The user can skip it. */
export function RecoveryEmailOffer({ account, email, password, onStep, onDone }: RecoveryEmailOfferProps) {
  const dispatch = useAppDispatch();
  const mailedCode = useMailedCode({
    login: email,
    isOnScreen: false,
    firstPage: { step: 'email' },
    verify: (code) => dispatch(requests.verifyNewAccountRecoveryEmail.initiate({ account, code }, UNTRACKED)),
    resend: () => dispatch(requests.resendNewAccountRecoveryEmailCode.initiate({ account }, UNTRACKED)),
    readStatus: async () => {
      const request = requests.getNewAccountRecoveryEmailStatus.initiate({ account }, UNTRACKED);
      // A failed request has no data and gives null, which stands for an unknown status.
      return (await dispatch(request)).data ?? null;
    },
    onVerified: onDone,
  });
  const { state, send, cooldown, codeAddress, refuse } = mailedCode;
  const { page, address, code, request } = state;
  // Without a page, the step for the address is shown.
  const step = page?.step === 'code' ? 'code' : 'email';
  // Keeps the effect from running again when the parent passes a new function. Only a change of
  // step is reported.
  const reportStep = useStableCallback(onStep);
  useEffect(() => reportStep(step), [step, reportStep]);

  const submit = async () => {
    if (!cooldown.canSend) return;
    const wanted = normalizeRecoveryEmail(address);
    // If nothing remains after normalizing, submitting is the same as skipping.
    if (wanted === '') return onDone();
    const invalid = validateRecoveryEmail(wanted);
    // An invalid address is refused here, before any request is made.
    if (invalid !== undefined) return refuse('email', invalid);
    // Spaces around the password are removed before hashing, so " abc " and "abc" give the same
    // hash.
    const body = { account, email: wanted, password: hashSHA256(password.trim()) };
    // Success needs no further step here: the page comes from the state of `mailedCode`.
    const error = await mailedCode.requestCode(wanted, () =>
      dispatch(requests.setNewAccountRecoveryEmail.initiate(body, UNTRACKED)),
    );
    // The button shows the cooldown.
    if (error && error.kind !== 'cooldown') refuse('email', error.message);
  };

  // Not every kind of page has an `error` field, hence the check with `in`.
  const errorMessage = page && 'error' in page ? page.error : undefined;
  return step === 'email' ? (
    <RecoveryEmailStep
      email={address}
      error={errorMessage}
      isSubmitting={request === 'send'}
      sendSecondsLeft={cooldown.secondsLeft}
      onEmailChange={(text) => send({ type: 'addressChanged', address: text })}
      onSubmit={submit}
      onSkip={onDone}
    />
  ) : (
    <RecoveryVerifyStep
      email={codeAddress}
      code={code}
      errorMessage={errorMessage}
      frozenSecondsLeft={cooldown.frozenSecondsLeft}
      isVerifying={request === 'verify'}
      isResending={request === 'resend'}
      resendSecondsLeft={cooldown.secondsLeft}
      onCodeChange={(text) => send({ type: 'codeChanged', code: text })}
      onCodeComplete={mailedCode.handleCodeComplete}
      onResend={mailedCode.handleResend}
      onChangeEmail={() => send({ type: 'addressEdited', address: codeAddress })}
      onSkip={onDone}
    />
  );
}
