import { guardAccount } from '@/accounts/accountGuard';
import { getXpubFromSeed, sealSeedForWorkspace } from '@/accounts/keys';
import { ANEW } from '@/api/anew';
import type { ApiError } from '@/api/types';
import type { AppDispatch, AppThunk } from '@/store/state';
import { userApi } from '../userApi';
import { ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE, isEscrowConflict } from './escrow';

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
      // A phrase of another account may not lie open to this one's organisation.
      if (getXpubFromSeed(phrase) !== profile?.xpub) return false;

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
