import { openSeedPhrase } from '@/accounts/keys';
import { resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import type { ChangeEnd } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import { replacePassword } from '@/auth/session/newPassword';
import { openOwnPhrase } from '@/auth/session/openOwnPhrase';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

const FAILED = 'Failed to change password. Please check your current password and try again.';

export interface PasswordChange {
  currentPassword: string;
  newPassword: string;
}

/** Null when the account has no phrase or no profile here yet: there is nothing to work with. */
export const changePassword =
  ({ currentPassword, newPassword }: PasswordChange): AppThunk<Promise<ChangeEnd | null>> =>
  async (dispatch, getState) => {
    const { data: profile, phrases } = getState().user;
    if (!phrases || !profile) return null;
    const typed = currentPassword.trim();
    // A change before this one may still be under way: the current password is the one of now or the one that comes of it.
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
