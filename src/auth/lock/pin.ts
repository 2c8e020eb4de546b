import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { pbkdf2Sha256 } from '@/platform/keyDerivation';
import { randomBytes } from '@/platform/random';
import type { BiometryType } from '../types';

export const PIN_LENGTH = 4;
export const PIN_MAX_FAILED_ATTEMPTS = 5;
export const PIN_BLOCK_DURATION_MS = 15 * 60_000;

/**
 * The end of a block; undefined if it is over. At most 15 minutes from now, in case the clock was wrong when it began.
 */
export function getBlockEnd(blockUntil: number | null | undefined, now: number): number | undefined {
  if (!blockUntil || blockUntil <= now) return undefined;
  return Math.min(blockUntil, now + PIN_BLOCK_DURATION_MS);
}

export const PIN_KEYBOARD_LAYOUT = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  ['biometry', '0', 'delete'],
] as const;

export function createEmptyPin(): string[] {
  return Array.from({ length: PIN_LENGTH }, () => '');
}

/** Counts in minutes above one minute, so that the text doesn't change every second. */
export function formatPinBlockRemaining(remainingMs: number): string {
  const left = Math.max(0, remainingMs);
  return left > 60_000 ? `${Math.ceil(left / 60_000)} min` : `${Math.ceil(left / 1000)} sec`;
}

/** Android doesn't reliably tell fingerprint and face apart, so both have one name there. */
export function getPlatformBiometryType(
  type: BiometryType | null,
  platform = 'android',
): BiometryType | null {
  return type && platform === 'android' ? 'Biometrics' : type;
}

const SALT_LENGTH = 16;
const VERIFIER_LENGTH = 32;
/** A thief can try all ten thousand PINs on a copied record. This number slows that down without delaying a tap. */
const VERIFIER_ROUNDS = 10_000;
const VERIFIER_FORMAT = /^[0-9a-f]{32}:[0-9a-f]{64}$/;

function deriveVerifier(pin: string, salt: Uint8Array): string {
  const derived = pbkdf2Sha256(utf8ToBytes(pin), salt, VERIFIER_ROUNDS, VERIFIER_LENGTH);
  return `${bytesToHex(salt)}:${bytesToHex(derived)}`;
}

/** A salted hash that is stored in place of the PIN. */
export function createPinVerifier(pin: string): string {
  return deriveVerifier(pin, randomBytes(SALT_LENGTH));
}

export function matchesPinVerifier(pin: string, verifier: string | null): boolean {
  if (!verifier || !VERIFIER_FORMAT.test(verifier)) return false;
  const salt = hexToBytes(verifier.slice(0, SALT_LENGTH * 2));
  const derived = deriveVerifier(pin, salt);
  let difference = 0;
  for (let index = 0; index < derived.length; index++) {
    difference |= derived.charCodeAt(index) ^ verifier.charCodeAt(index);
  }
  return difference === 0;
}
