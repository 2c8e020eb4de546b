import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { decryptAesCbc, encryptAesCbc } from '@/platform/aes';
import { randomBytes } from '@/platform/random';

const KEY_LENGTH = 32;
const IV_LENGTH = 16;
const HEX = /^[0-9a-f]+$/i;

/** Whether a text has the form of an encrypted one: IV, colon and whole blocks, all in hex. */
export function isEncryptedText(text: string): boolean {
  const [iv = '', cipherText = '', ...rest] = text.split(':');
  return (
    rest.length === 0 &&
    iv.length === IV_LENGTH * 2 &&
    HEX.test(iv) &&
    cipherText.length % (IV_LENGTH * 2) === 0 &&
    HEX.test(cipherText)
  );
}

/**
 * Keys are hex texts. Only the first 32 characters are used as the key's bytes, so a key and its first half are the
 * same key.
 */
function toKeyBytes(key: string): Uint8Array {
  return utf8ToBytes(key).subarray(0, KEY_LENGTH);
}

export function encryptAES256CBC(plainText: string, key: string): string {
  const iv = randomBytes(IV_LENGTH);
  return `${bytesToHex(iv)}:${encryptAesCbc(plainText, toKeyBytes(key), iv)}`;
}

/**
 * Throws on malformed input and on most wrong keys. About one wrong key in 300 happens to give valid padding and
 * returns an empty or garbled text, so callers must check the result.
 */
export function decryptAES256CBC(encrypted: string, key: string): string {
  if (!isEncryptedText(encrypted)) throw new Error('Malformed encrypted text');
  const [iv = '', cipherText = ''] = encrypted.split(':');
  return decryptAesCbc(cipherText, toKeyBytes(key), hexToBytes(iv));
}

/** For password mail: the key is the password itself, padded with spaces. */
export function encryptAES256P(plainText: string, password: string): string {
  return encryptAES256CBC(plainText, password.padEnd(KEY_LENGTH, ' '));
}

export function decryptAES256P(encrypted: string, password: string): string {
  return decryptAES256CBC(encrypted, password.padEnd(KEY_LENGTH, ' '));
}
