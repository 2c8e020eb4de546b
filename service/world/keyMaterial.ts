import { refuseFields } from '../http/refusal';
import { aesText, filledText, publicKey } from '../http/schema';
import { childPublicKey, recoverSigner } from '../keys';
import type { User } from './types';
import { mainAddress } from './users';

const SIGNATURE_AGE_MS = 300_000;

/** What every new set of keys sends along. */
export const KEY_FIELDS = { encryptedSeedPhrase: aesText, xpub: filledText, publicKey };
export const DEVICE_FIELDS = { deviceId: filledText, platform: filledText };

export interface KeyMaterial {
  encryptedSeedPhrase: string;
  xpub: string;
  publicKey: string;
}

export function expectMatchingKeys({ xpub, publicKey: key }: Pick<KeyMaterial, 'xpub' | 'publicKey'>): void {
  if (childPublicKey(xpub, 0) !== key) refuseFields(['publicKey must be child 0 of xpub']);
}

/** Gives an account other keys: its aliases follow from the new ones. */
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

/** Signed actions carry the real time at which they were signed. */
export function isFreshlySignedBy(user: User, action: string, signature: string, issuedAt: number): boolean {
  const isFresh = Math.abs(Date.now() - issuedAt) <= SIGNATURE_AGE_MS;
  return isFresh && isSignedBy(user, `${action}${issuedAt}`, signature);
}
