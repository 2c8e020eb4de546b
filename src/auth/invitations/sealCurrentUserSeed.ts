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
 * Sends the organisation an encrypted copy of the member's phrase, if the service asks for one. Runs in the background:
 * errors aren't shown, and the next sign-in tries again.
 */
export const sealCurrentUserSeed =
  (seedPhrase: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    const phrase = seedPhrase.trim();
    if (phrase === '') return;
    // After an account switch the request would replace the other account's copy with this phrase.
    const guard = guardAccount(getState);

    /** True if the organisation has changed its key meanwhile, so that a new copy is needed. */
    const sealOnce = async (): Promise<boolean> => {
      const { data: profile } = await loadProfile(dispatch);
      const { publicKey, status } = profile?.escrowSeeds ?? {};
      if (!publicKey || status === 'current' || !guard.isCurrent()) return false;
      // The organisation must never get the phrase of another account.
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
