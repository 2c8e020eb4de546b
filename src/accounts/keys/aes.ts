import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { decryptAesCbc, encryptAesCbc } from '@/platform/aes';
import { randomBytes } from '@/platform/random';

const KEY_LENGTH = 32;
const IV_LENGTH = 16;
const HEX = /^[0-9a-f]+$/i;

/** Whether a text has the form that every encrypted text here has: IV, colon, whole blocks, all in hex. */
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

/** Keys travel as text. Its bytes beyond the 32nd play no part, so a key's hex text and its first half are one key. */
function toKeyBytes(key: string): Uint8Array {
  return utf8ToBytes(key).subarray(0, KEY_LENGTH);
}

export function encryptAES256CBC(plainText: string, key: string): string {
  const iv = randomBytes(IV_LENGTH);
  return `${bytesToHex(iv)}:${encryptAesCbc(plainText, toKeyBytes(key), iv)}`;
}

/**
 * Throws on malformed input and on most wrong keys. About one wrong key in 300 leaves valid padding and gives an
 * empty or garbled text instead, so callers check what they got.
 */
export function decryptAES256CBC(encrypted: string, key: string): string {
  if (!isEncryptedText(encrypted)) throw new Error('Malformed encrypted text');
  const [iv = '', cipherText = ''] = encrypted.split(':');
  return decryptAesCbc(cipherText, toKeyBytes(key), hexToBytes(iv));
}

/** For password mail: the password itself, filled up with blanks, is the key. */
export function encryptAES256P(plainText: string, password: string): string {
  return encryptAES256CBC(plainText, password.padEnd(KEY_LENGTH, ' '));
}

export function decryptAES256P(encrypted: string, password: string): string {
  return decryptAES256CBC(encrypted, password.padEnd(KEY_LENGTH, ' '));
}
