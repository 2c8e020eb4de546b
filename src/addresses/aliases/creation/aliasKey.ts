import { userActions } from '@/accounts/authSlice';
import { deriveKey, getPublicKeyFromXpub, getXpubFromSeed, openSeedPhrase } from '@/accounts/keys';
import { shouldPatchProfileXpub } from '@/accounts/seedProbe';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

export interface AliasKey {
  /** In compressed form. */
  publicKey: string;
  /** The index of this child key under the account's key. */
  derivePath: number;
}

const PATHS = 1_000_000_000;
let lastPath = -1;

/**
 * The current second, kept below the limit for hardened indexes. Two addresses created within one second get different
 * indexes: public keys are visible to all, and a shared one would show that both belong to the same person.
 */
function takeDerivePath(now = Date.now()): number {
  const second = Math.floor(now / 1000) % PATHS;
  lastPath = second <= lastPath && lastPath + 1 < PATHS ? lastPath + 1 : second;
  return lastPath;
}

/** Derives the account's extended public key from its seed phrase, and stores it on the device and in the profile. */
export const restoreXpub =
  (phrase: string): AppThunk<Promise<string>> =>
  async (dispatch, getState) => {
    const xpub = getXpubFromSeed(phrase);
    dispatch(userActions.setXpub(xpub));
    // The device has the key by now: if the profile can't be saved, addresses can still be created.
    if (shouldPatchProfileXpub(getState())) {
      await dispatch(userApi.endpoints.updateProfile.initiate({ xpub }, { track: false }));
    }
    return xpub;
  };

/** Rejects if the device has neither the extended public key nor what it is derived from. */
export const makeAliasKey =
  ({ opensPhrase }: { opensPhrase: boolean }): AppThunk<Promise<AliasKey>> =>
  async (dispatch, getState) => {
    const derivePath = takeDerivePath();
    const { xpub, phrases, password } = getState().user;
    if (xpub) return { publicKey: getPublicKeyFromXpub(xpub, derivePath), derivePath };
    if (!opensPhrase) throw new Error('Missing xpub');
    if (!phrases) throw new Error('No phrases available');
    if (!password) throw new Error('Password not available');
    const phrase = openSeedPhrase(phrases, password);
    if (phrase === null) {
      throw new Error(
        deriveKey(password) === undefined
          ? 'Failed to derive key'
          : 'The account password has changed. Please close and enter it again.',
      );
    }
    return { publicKey: getPublicKeyFromXpub(await dispatch(restoreXpub(phrase)), derivePath), derivePath };
  };
