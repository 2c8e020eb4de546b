import { guardAccount } from '@/accounts/accountGuard';
import { getXpubFromSeed, sealSeedForWorkspace } from '@/accounts/keys';
import { carryOut, notSent } from '@/api/changes';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { askProfile, readProfile } from '../readProfile';
import { userApi } from '../userApi';
import { ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE, isEscrowConflict } from './escrow';

interface Attempt {
  data?: unknown;
  error?: ApiError;
}

const NO_ANSWER: Attempt = { error: { status: 'CUSTOM_ERROR' } };

/**
 * Sends the organisation an encrypted copy of the member's phrase, if the service asks for one. Runs in the background,
 * and tries again until the service has answered. If the service refuses the copy, the next sign-in sends another.
 */
export const sealCurrentUserSeed =
  (seedPhrase: string): AppThunk<Promise<void>> =>
  async (dispatch, getState) => {
    const phrase = seedPhrase.trim();
    if (phrase === '') return;
    // After an account switch the request would replace the other account's copy with this phrase.
    const guard = guardAccount(getState);

    const sealOnce = async (): Promise<Attempt> => {
      const profile = await dispatch(askProfile());
      if (!profile) return NO_ANSWER;
      const { publicKey, status } = profile.escrowSeeds ?? {};
      // The organisation must never get the phrase of another account.
      const isOwnPhrase = () => getXpubFromSeed(phrase) === profile.xpub;
      if (!publicKey || status === 'current' || !guard.isCurrent() || !isOwnPhrase()) return {};
      const copy = {
        workspacePublicKey: publicKey,
        encryptedByWorkspaceKeySeedPhrase: sealSeedForWorkspace(phrase, publicKey),
      };
      const { error } = await dispatch(userApi.endpoints.updateUserEscrow.initiate(copy, { track: false }));
      if (!error && guard.isCurrent()) void dispatch(readProfile());
      return { error: error as ApiError | undefined };
    };
    const seal = async (): Promise<Attempt> => {
      try {
        const first = await sealOnce();
        // The organisation has changed its key meanwhile.
        const isOutdated = isEscrowConflict(first.error, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE);
        return isOutdated ? await sealOnce() : first;
      } catch (failure) {
        console.error('[Auth] The seed could not be sealed:', failure);
        return notSent();
      }
    };

    const end = await carryOut({
      subjects: ['escrow copy'],
      guard,
      send: seal,
      holds: async () => {
        const { error } = await seal();
        return !error || (isOutage(error) ? null : false);
      },
    });
    if (end.kind === 'failed') console.error('[Auth] The escrow copy was not stored:', end.error);
  };
