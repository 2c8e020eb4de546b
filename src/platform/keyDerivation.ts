import { pbkdf2 } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { mnemonicToSeedSync, validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';

/** PBKDF2-HMAC-SHA256. Texts are taken as UTF-8. */
export function pbkdf2Sha256(
  password: string | Uint8Array,
  salt: string | Uint8Array,
  iterations: number,
  length: number,
): Uint8Array {
  return pbkdf2(sha256, password, salt, { c: iterations, dkLen: length });
}

/** The 64-byte BIP39 seed of an English phrase, without a passphrase. Throws on an invalid phrase. */
export function phraseToSeed(phrase: string): Uint8Array {
  if (!validateMnemonic(phrase, wordlist)) throw new Error('Invalid seed phrase');
  return mnemonicToSeedSync(phrase);
}
