import { randomBytes } from '@/platform/random';

const CHARACTERS = 'abcdefghijklmnopqrstuvwxyz0123456789';
const LENGTH = 24;
/**
 * The largest multiple of 36 that fits into a byte. Bytes from there on are skipped: they would make some characters
 * more frequent.
 */
const FAIR_LIMIT = 252;

/** Creates the nonce that allows the scripts of one page. A sender who could guess it could run scripts there. */
export function createEmailCspNonce(): string {
  let nonce = '';
  while (nonce.length < LENGTH) {
    for (const byte of randomBytes(LENGTH))
      if (byte < FAIR_LIMIT) nonce += CHARACTERS[byte % CHARACTERS.length];
  }
  return nonce.slice(0, LENGTH);
}
