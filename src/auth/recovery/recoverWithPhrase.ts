import { guardAccount } from '@/accounts/accountGuard';
import {
  RECOVERY_API_ERRORS,
  type RecoveryIdentity,
  resolveProfileRecoveryIdentity,
  resolveRecoveryIdentity,
} from '@/accounts/loginIdentity';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk, StoreState } from '@/store/state';
import { authApi } from '../authApi';
import { buildRecoveryRequest, keepNewPassword, wasPasswordTaken } from '../session/newPassword';

const FAILED = 'Failed to recover account. Please try again.';

export interface PhraseRecovery {
  /** The account's user name or address; its profile, once loaded, knows better. */
  username: string;
  /** Valid, without white space around it. */
  phrase: string;
  newPassword: string;
}

export type RecoveryOutcome =
  | { kind: 'recovered' }
  /** The phrase is that of another account. */
  | { kind: 'wrong-phrase' }
  | { kind: 'failed'; text: string };

function resolveIdentity({ user }: StoreState, username: string): RecoveryIdentity | null {
  if (user.data?.address) return resolveProfileRecoveryIdentity(user.data);
  return username.trim() === '' ? null : resolveRecoveryIdentity(username);
}

/** Gives the signed-in account a new password, on the strength of its seed phrase. */
export const recoverWithPhrase =
  ({ username, phrase, newPassword }: PhraseRecovery): AppThunk<Promise<RecoveryOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { activeUserId } = getState().user;
    const password = newPassword.trim();
    const identity = resolveIdentity(getState(), username);
    const request = identity && buildRecoveryRequest(identity, phrase, password);
    if (!request) return { kind: 'failed', text: FAILED };

    const { data, error } = await dispatch(
      authApi.endpoints.recoverPassword.initiate(request, { track: false }),
    );
    const failure = error as Partial<ApiError> | undefined;
    if (failure && !(await dispatch(wasPasswordTaken(guard, request, failure)))) return readFailure(failure);

    const { encryptedSeedPhrase } = request;
    const { accessToken } = data ?? {};
    dispatch(keepNewPassword(guard, activeUserId, { password, encryptedSeedPhrase, accessToken }));
    return { kind: 'recovered' };
  };

function readFailure(error: Partial<ApiError>): RecoveryOutcome {
  if (error.data?.error === RECOVERY_API_ERRORS.invalidSignature) return { kind: 'wrong-phrase' };
  return { kind: 'failed', text: describeIdentityError(error) ?? (isOutage(error) ? OUTAGE_TEXT : FAILED) };
}
