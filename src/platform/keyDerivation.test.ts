/*
 * Runs the same cases against the browser's and the phone's key derivation. Both must give the
 * same bytes, or a key derived on one side would be of no use on the other.
 */
import { describe, expect, test, vi } from 'vitest';
import * as browser from './keyDerivation';
import * as phone from './keyDerivation.native';

// The phone's library offers Node's functions.
vi.mock('react-native-quick-crypto', () => import('node:crypto'));

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

/**
 * Eleven words. Each test adds the twelfth, which contains the checksum: with `about` the phrase
 * is valid, with `abandon` it isn't.
 */
const WORDS = 'abandon abandon abandon abandon abandon abandon abandon abandon abandon abandon abandon';

describe.each([
  ['the browser', browser],
  ['the phone', phone],
])('keys derived by %s', (_side, { pbkdf2Sha256, phraseToSeed }) => {
  test('are the same as in every other client', () => {
    expect(hex(pbkdf2Sha256('password', new TextEncoder().encode('salt'), 2, 32))).toBe(
      'ae4d0c95af6b46d32d0adff928f06dd02a303f8ef3c251dfd6e2d85a95474c43',
    );
    expect(hex(phraseToSeed(`${WORDS} about`))).toBe(
      '5eb00bbddcf069084889a8ab9155568165f5c453ccb85e70811aaed6f6da5fc1' +
        '9a5ac40b389cd370d086206dec8aa6c43daea6690f20ad3d8d48b2d2ce9e38e4',
    );
  });

  test('need a phrase with a valid checksum', () => {
    expect(() => phraseToSeed(`${WORDS} abandon`)).toThrow('Invalid seed phrase');
  });
});
