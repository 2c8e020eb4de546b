import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { entropyToMnemonic, validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';
import { SEED_KEY_SALT } from '@/deployment/hosts';
import { pbkdf2Sha256 } from '@/platform/keyDerivation';
import { randomBytes } from '@/platform/random';
import { decryptAES256CBC } from './aes';

const PASSWORD_KEY_ROUNDS = 1000;

/** The key that the account password gives; nothing when the platform fails to derive it. */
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

/**
 * The phrase, when this password opens it, else null. A wrong password can decrypt to garbage without an error, so
 * only a valid phrase counts as opened.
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
