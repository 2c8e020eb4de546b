import { guardAccount } from '@/accounts/accountGuard';
import { sealSeedForWorkspace } from '@/accounts/keys';
import { ANEW } from '@/api/anew';
import type { ApiError } from '@/api/types';
import type { AppDispatch, AppThunk } from '@/store/state';
import { userApi } from '../userApi';

export const ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE = 'Incorrect workspace public key';
export const ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE = 'Workspace has no escrow key';
export const ESCROW_ACCOUNT_HAS_NO_KEY_MATERIAL_MESSAGE = 'Account has no key material yet';
/** What the user is told while the organisation has no key. */
export const ESCROW_KEY_MISSING_MESSAGE = 'Activation is impossible until the owner uploads the escrow key.';

export function isEscrowConflict(error: Partial<ApiError> | undefined, text: string): boolean {
  return error?.status === 409 && (error.data?.message ?? error.data?.error) === text;
}

const loadProfile = (dispatch: AppDispatch) =>
  dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW));

/**
 * Gives the organisation its sealed copy of the member's phrase, when the service asks for one. Runs beside whatever
 * the user does: no failure is shown, and the next sign-in tries again.
 */
export const sealCurrentUserSeed =
  (seedPhrase: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    const phrase = seedPhrase.trim();
    if (phrase === '') return;
    // Under another account's name this phrase would replace the copy that opens that account's mail.
    const guard = guardAccount(getState);

    /** True when the organisation changed its key in between. */
    const sealOnce = async (): Promise<boolean> => {
      const { data: profile } = await loadProfile(dispatch);
      const { publicKey, status } = profile?.escrowSeeds ?? {};
      if (!publicKey || status === 'current' || !guard.isCurrent()) return false;

      const copy = {
        workspacePublicKey: publicKey,
        encryptedByWorkspaceKeySeedPhrase: sealSeedForWorkspace(phrase, publicKey),
      };
      const { error } = await dispatch(userApi.endpoints.updateUserEscrow.initiate(copy, { track: false }));
      if (!guard.isCurrent()) return false;
      if (error === undefined) await loadProfile(dispatch);
      else console.error('[Auth] The escrow copy was not stored:', error);
      return isEscrowConflict(error as ApiError, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE);
    };
    try {
      if (await sealOnce()) await sealOnce();
    } catch (error) {
      console.error('[Auth] The seed could not be sealed:', error);
    }
  };
