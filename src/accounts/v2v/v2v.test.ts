/*
 * Checks that a message body is decrypted for its user by whichever secret and key fit, and that
 * failures give an empty text. The fixtures encrypt one body with one secret and seal that secret
 * for keys derived from a test phrase; read then fills in a complete input around the part that a
 * case changes. The keys for sealing and for opening come from the same phrase, so the derive path
 * alone decides which of them match.
 */
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { encrypt } from 'eciesjs';
import { beforeEach, describe, expect, test } from 'vitest';
import {
  clearDecryptKeyCache,
  deriveKey,
  encryptAES256CBC,
  encryptECIES,
  generateSecretKey,
  generateWallet,
} from '../keys';
import { decryptV2VMessageForUser, getDerivePathByAddress, type V2VDecryptionInput } from './decryptMessage';
import { canUnlockV2VKeys } from './sessionKeys';

const PHRASE = `${'abandon '.repeat(11)}about`;
const PASSWORD = 'Vorlix#2024';
/**
 * The capital letter and the path given as text are deliberate: addresses are compared in lower
 * case, and paths are turned into numbers before use.
 */
const ALIASES = [
  { address: 'Sales@vorlix.example', derivePath: 7 },
  { address: 'news@vorlix.example', derivePath: '8' as unknown as number },
];
const ALICE = { address: 'alice@vorlix.example' };
const BOB = { name: 'Bob', address: 'bob@vorlix.example' };
/**
 * The phrase is encrypted with the key derived from the password, so only that password can unlock
 * it.
 */
const phrases = encryptAES256CBC(PHRASE, deriveKey(PASSWORD)!);
const secret = generateSecretKey();
const body = encryptAES256CBC('<p>4711 ✓</p>', secret);
/**
 * Seals a text for the address with this path; by default the text is the secret that opens the
 * shared body.
 */
const sealFor = (path: number, text = secret) => encryptECIES(text, generateWallet(PHRASE, path).publicKey);
const to = (address: string, sealed?: string) => ({ name: '', address, secret: sealed });

/**
 * The given fields replace the defaults whole, so a case with its own message must name the sender
 * again.
 */
const read = (input: Partial<V2VDecryptionInput>) =>
  decryptV2VMessageForUser({
    aliases: ALIASES,
    message: { from: BOB },
    password: PASSWORD,
    phrases,
    user: ALICE,
    ...input,
  });

// Session keys are cached by phrase and password, so clearing them keeps one test from relying on
// keys derived in another.
beforeEach(clearDecryptKeyCache);

describe('a user-to-user message opens', () => {
  // Here the secret's bytes are sealed instead of its hex text, which needs the second reading
  // that unseal returns.
  const raw = bytesToHex(encrypt(generateWallet(PHRASE, 7).publicKey.slice(2), hexToBytes(secret)));
  // Paths are tried in turn: for a message without recipients they are 0, 7 and 8, so a secret
  // sealed for 8 opens on the last one. The garbage case decrypts to a replacement character,
  // which is refused, and the next body is tried.
  const cases: [string, Partial<V2VDecryptionInput>][] = [
    ['with the secret at its top', { content: body, secret: sealFor(0) }],
    [
      'with the secret on the entry of an alias, also when others come first',
      {
        message: {
          from: BOB,
          to: [to('x@y.example', 'ab')],
          cc: [to('sales@vorlix.example ', sealFor(7))],
          text: body,
        },
      },
    ],
    [
      'with a secret sealed as raw bytes',
      { message: { from: BOB, to: [to(ALIASES[0]!.address, raw)], text: body } },
    ],
    ['as the sender', { message: { from: to(ALICE.address, sealFor(0)), to: [BOB], text: body } }],
    [
      'when its body comes in parts',
      { secret: sealFor(0), message: { from: BOB, html: [body.slice(0, 50), body.slice(50)] } },
    ],
    ['with the key of an alias that it does not name', { secret: sealFor(8), content: body }],
    ['without a secret, sealed to the address itself', { content: sealFor(8, '<p>4711 ✓</p>') }],
    [
      'when an earlier candidate gives garbage',
      { content: encryptAES256CBC('\ufffd', secret), secret: sealFor(0), message: { from: BOB, text: body } },
    ],
  ];
  test.each(cases)('%s', (_name, input) => expect(read(input)).toBe('<p>4711 ✓</p>'));
});

// Path 99 belongs to no alias, so none of the tried keys fits. Without a body there is nothing to
// attempt.
test.each<[string, Partial<V2VDecryptionInput>]>([
  ['a wrong password', { content: body, secret: sealFor(0), password: 'Vorlix#2025' }],
  ['no password', { content: body, secret: sealFor(0), password: null }],
  ['a damaged phrase', { content: body, secret: sealFor(0), phrases: 'ab' }],
  ['a secret for an unknown key', { content: body, secret: sealFor(99) }],
  ['no body', { secret: sealFor(0) }],
])('%s gives the empty text', (_name, input) => expect(read(input)).toBe(''));

test('a password is right if it opens the phrase', () => {
  expect(canUnlockV2VKeys(PASSWORD, phrases)).toBe(true);
  expect(canUnlockV2VKeys('wrong', phrases)).toBe(false);
  expect(canUnlockV2VKeys(PASSWORD, undefined)).toBe(false);
});

// An unknown address gets 0, the same path as the user's main address.
test.each([
  [' SALES@vorlix.example', 7],
  ['news@vorlix.example', 8],
  ['stranger@vorlix.example', 0],
])('the key of %s is number %i', (address, path) => {
  expect(getDerivePathByAddress(address, ALIASES)).toBe(path);
});
