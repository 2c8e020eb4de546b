import { openSeedPhrase } from '@/accounts/keys';
import { resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import type { ChangeEnd } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import { replacePassword } from '@/auth/credentials/newPassword';
import { openOwnPhrase } from '@/auth/credentials/openOwnPhrase';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

const FAILED = 'Failed to change password. Please check your current password and try again.';

export interface PasswordChange {
  currentPassword: string;
  newPassword: string;
}

/** Null if the account's profile or seed phrase isn't loaded yet. */
export const changePassword =
  ({ currentPassword, newPassword }: PasswordChange): AppThunk<Promise<ChangeEnd | null>> =>
  async (dispatch, getState) => {
    const { data: profile, phrases } = getState().user;
    if (!phrases || !profile) return null;
    const typed = currentPassword.trim();
    // An earlier change may still be under way: the typed password may be the present one or the one of that change.
    const phrase = openSeedPhrase(phrases, typed);
    return dispatch(
      replacePassword({
        identity: resolveProfileRecoveryIdentity(profile),
        findPhrase: async () => phrase ?? dispatch(openOwnPhrase(typed)),
        newPassword,
        request: (body) => dispatch(userApi.endpoints.changePassword.initiate(body, { track: false })),
      }),
    );
  };

export const describePasswordFailure = (error: unknown): string => describeIdentityError(error) ?? FAILED;
