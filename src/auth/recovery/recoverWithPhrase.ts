import { guardAccount } from '@/accounts/accountGuard';
import {
  RECOVERY_API_ERRORS,
  type RecoveryIdentity,
  resolveProfileRecoveryIdentity,
  resolveRecoveryIdentity,
} from '@/accounts/loginIdentity';
import type { ChangeEnd } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import type { AppThunk, StoreState } from '@/store/state';
import { authApi } from '../authApi';
import { replacePassword } from '../credentials/newPassword';

export const RECOVERY_FAILED = 'Failed to recover account. Please try again.';

export interface PhraseRecovery {
  /** The account's user name or address. If the profile is loaded, its data is used instead. */
  username: string;
  /** Valid and trimmed. */
  phrase: string;
  newPassword: string;
}

function resolveIdentity({ user }: StoreState, username: string): RecoveryIdentity | null {
  if (user.data?.address) return resolveProfileRecoveryIdentity(user.data);
  return username.trim() === '' ? null : resolveRecoveryIdentity(username);
}

/** Sets a new password for the account on screen. A signature with its seed phrase proves the right to do so. */
export const recoverWithPhrase =
  ({ username, phrase, newPassword }: PhraseRecovery): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const account = guardAccount(getState);
    const { recoverPassword } = authApi.endpoints;
    return dispatch(
      replacePassword({
        identity: resolveIdentity(getState(), username),
        findPhrase: async () => phrase,
        newPassword,
        request: (body) => dispatch(recoverPassword.initiate({ ...body, account }, { track: false })),
      }),
    );
  };

/** The phrase belongs to another account. */
export const isPhraseWrong = ({ data }: Partial<ApiError>): boolean =>
  data?.error === RECOVERY_API_ERRORS.invalidSignature;

export const describeRecoveryFailure = (error: unknown): string =>
  describeIdentityError(error) ?? RECOVERY_FAILED;
