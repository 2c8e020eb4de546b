import { RECOVERY_API_ERRORS, resolveRecoveryIdentity } from '@/accounts/loginIdentity';
import { describeGateFailure, describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { parseRecoveryEmailError } from '../recoveryEmail/recoveryEmailErrors';
import { signRecovery } from '../session/newPassword';
import { endAskedSession, findSentPhrase } from '../session/sentKeys';
import type { Refusal } from '../session/useSentKeys';
import type { WalletCredentials } from '../session/walletCredentials';

export const RECOVERY_FAILED = 'Failed to recover account. Please try again.';

interface Restoration {
  /** As `normalizeLoginInput` gives it. */
  login: string;
  /** Without white space around it. */
  phrase: string;
  keys: WalletCredentials;
}

export type PhraseRestoration = { kind: 'restored' | 'wrong-phrase' | 'unknown-login' } | Refusal;

/** The account's own phrase under a new password. To send it twice does no harm: the second time changes nothing. */
export const restoreWithPhrase =
  ({ login, phrase, keys }: Restoration): AppThunk<Promise<PhraseRestoration>> =>
  async (dispatch) => {
    const request = signRecovery(resolveRecoveryIdentity(login), phrase, keys);
    const { error } = await dispatch(authApi.endpoints.recoverPassword.initiate(request, { track: false }));
    if (!error) return { kind: 'restored' };
    const failure = error as Partial<ApiError>;
    const { code, error: sentence } = failure.data ?? {};
    if (code === 'NotFound' || sentence === 'User not found') return { kind: 'unknown-login' };
    if (sentence === RECOVERY_API_ERRORS.invalidSignature) return { kind: 'wrong-phrase' };
    const text = describeIdentityError(failure) ?? (isOutage(failure) ? OUTAGE_TEXT : RECOVERY_FAILED);
    return { kind: 'refused', text };
  };

export type EmailRestoration = { kind: 'restored' | 'token-refused' } | Refusal;

/** A new phrase takes the place of the account's own, on the strength of a mailed code. */
export const restoreWithToken =
  (
    { login, phrase, keys, resetToken }: Restoration & { resetToken: string },
    isUnsettled: boolean,
  ): AppThunk<Promise<EmailRestoration>> =>
  async (dispatch) => {
    const { hashedPassword, encryptedSeedPhrase, xpub, publicKey } = keys;
    /** The token is good for one time only: the account may have its new keys although the answer was lost. */
    const isTaken = async () => {
      const fate = await dispatch(findSentPhrase(phrase, encryptedSeedPhrase));
      if (fate.kind !== 'taken') return fate.kind === 'not-taken' ? false : null;
      // The user signs in by the next screen.
      dispatch(endAskedSession(fate.answer));
      return true;
    };
    const unsettled: Refusal = { kind: 'unsettled', text: OUTAGE_TEXT };

    const isTakenBefore = isUnsettled && (await isTaken());
    if (isTakenBefore === null) return unsettled;
    if (isTakenBefore) return { kind: 'restored' };

    const body = {
      username: login,
      resetToken,
      newPassword: hashedPassword,
      encryptedSeedPhrase,
      xpub,
      publicKey,
    };
    const { error } = await dispatch(
      authApi.endpoints.resetPasswordWithRecoveryEmail.initiate(body, { track: false }),
    );
    if (!error) return { kind: 'restored' };
    if (isOutage(error as ApiError) && !describeGateFailure(error)) return unsettled;
    const { kind, message } = parseRecoveryEmailError(error);
    if (kind !== 'invalidRequest') return { kind: 'refused', text: describeGateFailure(error) ?? message };
    // The network may have repeated the request by itself, and brought the second answer.
    const isTakenNow = await isTaken();
    if (isTakenNow === null) return unsettled;
    return { kind: isTakenNow ? 'restored' : 'token-refused' };
  };
