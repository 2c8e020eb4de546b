/*
 * Gathers the folder's encryption, hashing, seed phrase and wallet functions under one import
 * path, and adds a generator for random message keys.
 */
import { bytesToHex } from '@noble/hashes/utils.js';
import { randomBytes } from '@/platform/random';

export { decryptAES256CBC, decryptAES256P, encryptAES256CBC, encryptAES256P, isEncryptedText } from './aes';
export {
  DECRYPTION_ERROR_PREFIX,
  decryptECIES,
  decryptECIESHex,
  encryptECIES,
  encryptSecretECIES,
  sealSeedForWorkspace,
} from './ecies';
export { hashSHA256, toUtf8Bytes } from './hash';
export { clearDecryptKeyCache, createKeyCache, registerDecryptCacheClearer } from './keyCache';
export { deriveKey, generateMnemonic, isSeedPhrase, openSeedPhrase, sealSeedPhrase } from './seedPhrase';
export {
  isSeedForXpub,
  isValidSeedPhrase,
  normalizeSeedPhrase,
  SEED_SIGNATURE_ACTIONS,
  type SeedSignedBody,
  signSeedAction,
} from './seedSignature';
export {
  deriveWorkspaceEscrowWallet,
  escrowDerivePathFor,
  generateWallet,
  getPublicKeyFromXpub,
  getXpubFromSeed,
} from './wallet';

/** Creates the key that encrypts the body of one user-to-user message. */
export function generateSecretKey(): string {
  // 16 bytes give 32 hex characters, and `encryptAES256CBC` uses the characters themselves as its
  // 32 key bytes. Fewer random bytes would leave the key too short for AES-256.
  return bytesToHex(randomBytes(16));
}
