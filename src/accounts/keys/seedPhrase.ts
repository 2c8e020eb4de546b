import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { entropyToMnemonic, validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';
import { SEED_KEY_SALT } from '@/deployment/hosts';
import { pbkdf2Sha256 } from '@/platform/keyDerivation';
import { randomBytes } from '@/platform/random';
import { decryptAES256CBC, encryptAES256CBC } from './aes';

const PASSWORD_KEY_ROUNDS = 1000;

/**
 * Derives the key that encrypts the seed phrase from the account password. Returns undefined if the platform fails.
 */
export function deriveKey(password: string): string | undefined {
  try {
    const salt = utf8ToBytes(SEED_KEY_SALT);
    return bytesToHex(pbkdf2Sha256(utf8ToBytes(password), salt, PASSWORD_KEY_ROUNDS, 32));
  } catch {
    return undefined;
  }
}

export function generateMnemonic(): string {
  return entropyToMnemonic(randomBytes(16), wordlist);
}

export function isSeedPhrase(text: string): boolean {
  return validateMnemonic(text, wordlist);
}

/** Encrypts the seed phrase with the account password. Returns null if the platform fails. */
export function sealSeedPhrase(phrase: string, password: string): string | null {
  const key = deriveKey(password);
  return key === undefined ? null : encryptAES256CBC(phrase, key);
}

/**
 * Decrypts the seed phrase. Returns null if the password is wrong: decryption may then still give a text, so only a
 * valid phrase counts.
 */
export function openSeedPhrase(encryptedPhrase: string, password: string): string | null {
  const key = deriveKey(password);
  if (key === undefined) return null;
  try {
    const phrase = decryptAES256CBC(encryptedPhrase, key).trim();
    return isSeedPhrase(phrase) ? phrase : null;
  } catch {
    return null;
  }
}
