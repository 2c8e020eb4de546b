/*
 * Encrypts text to hex and decrypts it again with AES-CBC, through the phone's crypto library.
 */
import {
  Buffer,
  bufferToString,
  createCipheriv,
  createDecipheriv,
  toArrayBuffer,
} from 'react-native-quick-crypto';

/**
 * The name needs the length in bits: a key of 32 bytes gives "aes-256-cbc".
 */
const getCipher = (key: Uint8Array) => `aes-${key.length * 8}-cbc`;

/** Given texts, the cipher would convert them byte by byte in JavaScript, which is slow. */
const toHex = (bytes: Uint8Array) => bufferToString(toArrayBuffer(bytes), 'hex');

export function encryptAesCbc(text: string, key: Uint8Array, iv: Uint8Array): string {
  const cipher = createCipheriv(getCipher(key), key, iv);
  const sealed = cipher.update(text, 'utf8') as Uint8Array;
  return toHex(sealed) + toHex(cipher.final());
}

export function decryptAesCbc(hex: string, key: Uint8Array, iv: Uint8Array): string {
  const decipher = createDecipheriv(getCipher(key), key, iv);
  const opened = decipher.update(hex, 'hex') as Buffer;
  // Joined before decoding, because a character of several bytes may lie across the two parts.
  return new TextDecoder().decode(Buffer.concat([opened, decipher.final()]));
}
