/*
 * Creates TOTP secrets and computes and checks their codes. It uses real time and not the world's
 * clock, because an authenticator can't follow a clock that tests move.
 */
import { hmac } from '@noble/hashes/hmac.js';
import { sha1 } from '@noble/hashes/legacy.js';
import { randomBytes } from '@noble/hashes/utils.js';

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';
const STEP_MS = 30_000;

export function newTotpSecret(): string {
  // 256 is a multiple of 32, so each letter is equally likely.
  return [...randomBytes(32)].map((byte) => ALPHABET[byte % 32]).join('');
}

function decodeBase32(text: string): Uint8Array {
  const bits = [...text].map((letter) => ALPHABET.indexOf(letter).toString(2).padStart(5, '0')).join('');
  // Bits that don't fill a byte are dropped. A secret of 32 letters gives 160 bits, exactly 20
  // bytes.
  return Uint8Array.from(bits.match(/.{8}/g) ?? [], (byte) => Number.parseInt(byte, 2));
}

/** The six digits that an authenticator shows at this real time. */
export function totpCode(secret: string, time: number): string {
  const counter = new Uint8Array(8);
  new DataView(counter.buffer).setBigUint64(0, BigInt(Math.floor(time / STEP_MS)));
  const digest = hmac(sha1, decodeBase32(secret), counter);
  // The last four bits choose an offset from 0 to 15, so the four bytes read there always fit in
  // the 20-byte digest.
  const at = digest[digest.length - 1]! & 0xf;
  const number = new DataView(digest.buffer, digest.byteOffset).getUint32(at) & 0x7fffffff;
  return String(number % 1_000_000).padStart(6, '0');
}

/** Accepts also the code before and after, since clocks differ. */
export function isTotpCode(secret: string, code: string): boolean {
  const now = Date.now();
  return [now - STEP_MS, now, now + STEP_MS].some((time) => totpCode(secret, time) === code);
}
