/*
 * Derives keys with the phone's native library, which returns a buffer that is copied into a plain
 * `Uint8Array`.
 */
import { validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';
import { pbkdf2Sync } from 'react-native-quick-crypto';

export function pbkdf2Sha256(
  password: string | Uint8Array,
  salt: string | Uint8Array,
  iterations: number,
  length: number,
): Uint8Array {
  return new Uint8Array(pbkdf2Sync(password, salt, iterations, length, 'sha256'));
}

export function phraseToSeed(phrase: string): Uint8Array {
  // The derivation itself would turn a mistyped phrase into a seed, too.
  if (!validateMnemonic(phrase, wordlist)) throw new Error('Invalid seed phrase');
  // Without a passphrase, the salt of BIP39 is just this word.
  return new Uint8Array(pbkdf2Sync(phrase.normalize('NFKD'), 'mnemonic', 2048, 64, 'sha512'));
}
