/*
 * Carries out the two kinds of account recovery, by phrase and by mailed token, and interprets the
 * errors of the second. Each thunk prepares its request from a `Restoration` and hands `carryOut`
 * a way to send it and a way to find out whether it took effect. The caller gets a `ChangeEnd`,
 * and for a failed one can ask the helpers below what to tell the user.
 */
import type { AccountGuard } from '@/accounts/accountGuard';
import { resolveRecoveryIdentity } from '@/accounts/loginIdentity';
import { type ChangeEnd, carryOut } from '@/api/changes';
import { describeGateFailure } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { signRecovery } from '../credentials/newPassword';
import { hasSentPhrase } from '../credentials/sentKeys';
import type { WalletCredentials } from '../credentials/walletCredentials';
import { parseRecoveryEmailError } from '../recoveryEmail/recoveryEmailErrors';
import type { ResetAccountRef } from '../signOut/deviceLogout';

interface Restoration {
  /** `username` is normalised by `normalizeLoginInput`. */
  account: ResetAccountRef;
  /** Trimmed. */
  phrase: string;
  /**
   * Made from `phrase` and the new password, so the two must be replaced together.
   */
  keys: WalletCredentials;
  wizard: AccountGuard;
}

/**
 * Both thunks name the same subject for an account, for example `keys of bob`, since both change
 * the same keys.
 */
const getSubject = ({ username }: ResetAccountRef) => `keys of ${username}`;

/** Sets a new password, and keeps the account's phrase. */
export const restoreWithPhrase =
  ({ account, phrase, keys, wizard }: Restoration): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) => {
    // Signed once, outside `send`, so that sending doesn't make a new signature.
    const request = signRecovery(resolveRecoveryIdentity(account.username), phrase, keys);
    return carryOut({
      subjects: [getSubject(account)],
      guard: wizard,
      send: () => dispatch(authApi.endpoints.recoverPassword.initiate(request, { track: false })),
      // Asks whether the account now has the phrase as sealed for this request, which settles the
      // outcome when the answer doesn't.
      holds: () => dispatch(hasSentPhrase(account, phrase, keys.encryptedSeedPhrase)),
    });
  };

/** The service knows no account of this name. */
export const isLoginUnknown = ({ data }: ApiError): boolean =>
  data?.code === 'NotFound' || data?.error === 'User not found';

/** Replaces password and phrase. The token, which the user got for a mailed code, works only once. */
export const restoreWithToken =
  ({ account, phrase, keys, wizard }: Restoration, resetToken: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) => {
    const { hashedPassword, encryptedSeedPhrase, xpub, publicKey } = keys;
    const body = {
      username: account.username,
      resetToken,
      newPassword: hashedPassword,
      encryptedSeedPhrase,
      xpub,
      publicKey,
    };
    // A token works once, so a request that the network repeats is refused with `Invalid request`
    // although its first copy succeeded. `whenRepeated` names that error as one to check with
    // `holds`; with a token spent earlier the check finds no change, and the end stays `failed`.
    return carryOut({
      subjects: [getSubject(account)],
      guard: wizard,
      send: () => dispatch(authApi.endpoints.resetPasswordWithRecoveryEmail.initiate(body, { track: false })),
      holds: () => dispatch(hasSentPhrase(account, phrase, encryptedSeedPhrase)),
      whenRepeated: ['Invalid request'],
    });
  };

/**
 * Tells a refused token, for which the user needs a new code, from other failures.
 */
export const isTokenRefused = (error: ApiError): boolean =>
  parseRecoveryEmailError(error).kind === 'invalidRequest';

/**
 * A gate failure has its own text; the recovery text is used when there is none.
 */
export const describeTokenFailure = (error: ApiError): string =>
  describeGateFailure(error) ?? parseRecoveryEmailError(error).message;
