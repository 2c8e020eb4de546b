import { randomBytes } from '@/platform/random';

const LETTERS = 'abcdefghijklmnopqrstuvwxyz0123456789';
const LENGTH = 24;
/** The largest multiple of the letters' number that a byte can hold: above it, some letters would come up more often. */
const FAIR_LIMIT = 252;

/** Admits the scripts of one page: a sender who could guess it would run his own. */
export function createEmailCspNonce(): string {
  let nonce = '';
  while (nonce.length < LENGTH) {
    for (const byte of randomBytes(LENGTH)) if (byte < FAIR_LIMIT) nonce += LETTERS[byte % LETTERS.length];
  }
  return nonce.slice(0, LENGTH);
}
