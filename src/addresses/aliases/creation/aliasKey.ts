import { userActions } from '@/accounts/authSlice';
import { deriveKey, getPublicKeyFromXpub, getXpubFromSeed, openSeedPhrase } from '@/accounts/keys';
import { shouldPatchProfileXpub } from '@/accounts/seedProbe';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

export interface AliasKey {
  /** Compressed. */
  publicKey: string;
  /** Which child of the account's key it belongs to. */
  derivePath: number;
}

const PATHS = 1_000_000_000;
let lastPath = -1;

/**
 * The second of the clock, below every hardened index. Two addresses made within one second are given different ones:
 * keys are public, and one key for both would tell that they are the same person's.
 */
function takeDerivePath(now = Date.now()): number {
  const second = Math.floor(now / 1000) % PATHS;
  lastPath = second <= lastPath && lastPath + 1 < PATHS ? lastPath + 1 : second;
  return lastPath;
}

/** The account's extended public key from its seed phrase, for this device and for the profile. */
export const restoreXpub =
  (phrase: string): AppThunk<Promise<string>> =>
  async (dispatch, getState) => {
    const xpub = getXpubFromSeed(phrase);
    dispatch(userActions.setXpub(xpub));
    // Addresses can be made without the profile knowing it: its refusal stops nothing.
    if (shouldPatchProfileXpub(getState())) {
      await dispatch(userApi.endpoints.updateProfile.initiate({ xpub }, { track: false }));
    }
    return xpub;
  };

/** Rejects when the device does not hold what the key is made from. */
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
