import { refuseFields } from '../http/refusal';
import { aesText, filledText, publicKey } from '../http/schema';
import { childPublicKey, recoverSigner } from '../keys';
import type { User } from './types';
import { mainAddress } from './users';

const SIGNATURE_AGE_MS = 300_000;

/** The fields that every request with new keys has. */
export const KEY_FIELDS = { encryptedSeedPhrase: aesText, xpub: filledText, publicKey };
export const DEVICE_FIELDS = { deviceId: filledText, platform: filledText };

interface KeyMaterial {
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

export function expectMatchingKeys({ xpub, publicKey: key }: Pick<KeyMaterial, 'xpub' | 'publicKey'>): void {
  if (childPublicKey(xpub, 0) !== key) refuseFields(['publicKey must be child 0 of xpub']);
}

/** Replaces an account's keys, and derives those of its aliases. */
export function replaceKeys(user: User, passwordHash: string, keys: KeyMaterial): void {
  user.passwordHash = passwordHash;
  user.encryptedSeedPhrase = keys.encryptedSeedPhrase;
  user.xpub = keys.xpub;
  for (const address of user.addresses) address.publicKey = childPublicKey(keys.xpub, address.derivePath)!;
}

export function isSignedBy(user: User, text: string, signature: string): boolean {
  const { publicKey: key } = mainAddress(user);
  return key !== '' && recoverSigner(text, signature) === key;
}

/** Signed actions contain the real time of signing, not that of the service's clock. */
export function isFreshlySignedBy(user: User, action: string, signature: string, issuedAt: number): boolean {
  const isFresh = Math.abs(Date.now() - issuedAt) <= SIGNATURE_AGE_MS;
  return isFresh && isSignedBy(user, `${action}${issuedAt}`, signature);
}
