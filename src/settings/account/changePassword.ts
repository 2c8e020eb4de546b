import { guardAccount } from '@/accounts/accountGuard';
import { resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import { describeIdentityError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import { buildRecoveryRequest, keepNewPassword, wasPasswordTaken } from '@/auth/session/newPassword';
import { openOwnPhrase } from '@/auth/session/openOwnPhrase';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

export const CHANGE_PASSWORD_FAILED =
  'Failed to change password. Please check your current password and try again.';

export interface PasswordChange {
  currentPassword: string;
  newPassword: string;
}

export type PasswordChangeOutcome =
  | { kind: 'changed' }
  | { kind: 'failed'; text: string }
  /** The account has no phrase or no profile here yet: there is nothing to work with. */
  | { kind: 'impossible' };

/** Seals the account's phrase anew under another password, and proves to the service with the phrase's key that it may. */
export const changePassword =
  (change: PasswordChange): AppThunk<Promise<PasswordChangeOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { data: profile, phrases, activeUserId } = getState().user;
    if (!phrases || !profile) return { kind: 'impossible' };

    const password = change.newPassword.trim();
    const phrase = await dispatch(openOwnPhrase(change.currentPassword.trim()));
    const request = phrase && buildRecoveryRequest(resolveProfileRecoveryIdentity(profile), phrase, password);
    if (!request) return { kind: 'failed', text: CHANGE_PASSWORD_FAILED };

    const { encryptedSeedPhrase } = request;
    const { data, error } = await dispatch(
      userApi.endpoints.changePassword.initiate(request, { track: false }),
    );
    if (error && !(await dispatch(wasPasswordTaken(guard, request, error as Partial<ApiError>)))) {
      return { kind: 'failed', text: describeIdentityError(error) ?? CHANGE_PASSWORD_FAILED };
    }
    const { accessToken } = data ?? {};
    dispatch(keepNewPassword(guard, activeUserId, { password, encryptedSeedPhrase, accessToken }));
    return { kind: 'changed' };
  };
