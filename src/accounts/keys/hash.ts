import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

export function toUtf8Bytes(text: string): Uint8Array {
  return utf8ToBytes(text);
}

/** The only form in which a password leaves the device. */
export function hashSHA256(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)));
}
