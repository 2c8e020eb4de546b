import { openSeedPhrase } from '@/accounts/keys';
import { resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import { userSelectors } from '@/accounts/userSelectors';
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

/** Null if the device doesn't have the account's address and seed phrase yet. */
export const changePassword =
  ({ currentPassword, newPassword }: PasswordChange): AppThunk<Promise<ChangeEnd | null>> =>
  async (dispatch, getState) => {
    const { phrases } = getState().user;
    const address = userSelectors.getMainAddress(getState());
    if (!phrases || !address) return null;
    const isEnterprise = userSelectors.isEnterprise(getState());
    const typed = currentPassword.trim();
    // An earlier change may still be under way: the typed password may be the present one or the one of that change.
    const phrase = openSeedPhrase(phrases, typed);
    return dispatch(
      replacePassword({
        identity: resolveProfileRecoveryIdentity({ address, isEnterprise }),
        findPhrase: async () => phrase ?? dispatch(openOwnPhrase(typed)),
        newPassword,
        request: (body) => dispatch(userApi.endpoints.changePassword.initiate(body, { track: false })),
      }),
    );
  };

export const describePasswordFailure = (error: unknown): string => describeIdentityError(error) ?? FAILED;
