/*
 * Holds key derivation, signing and encryption to fixed results and to round trips. A changed
 * salt, round count, derive path or message prefix would still give plausible keys, so only the
 * constants reveal it. One phrase yields the wallet, its xpub and the signatures, and the last
 * group seals and opens texts with the same wallet's keys.
 */
import { secp256k1 } from '@noble/curves/secp256k1.js';
import { keccak_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { beforeEach, describe, expect, test } from 'vitest';
import {
  clearDecryptKeyCache,
  decryptAES256CBC,
  decryptAES256P,
  decryptECIES,
  decryptECIESHex,
  deriveKey,
  deriveWorkspaceEscrowWallet,
  encryptAES256CBC,
  encryptAES256P,
  encryptECIES,
  encryptSecretECIES,
  escrowDerivePathFor,
  generateMnemonic,
  generateSecretKey,
  generateWallet,
  getPublicKeyFromXpub,
  getXpubFromSeed,
  hashSHA256,
  isSeedPhrase,
  openSeedPhrase,
  sealSeedForWorkspace,
  toUtf8Bytes,
} from '.';

const ALICE = `${'abandon '.repeat(11)}about`;
const OLIVIA = 'ozone drill grab fiber curtain grace pudding thank cruise elder eight picnic';
const ALICE_XPUB =
  'xpub6H6LG2We64bdwqNF7gNkUJ5EvDibiT2gbs77oonbawV86XE3eMxZf9czGQ9CPdSzsdsHLnLEjiJJEDnFMAyLrWATesaVbTYeggBXMHaFKLg';
/**
 * The account path already has five levels and generateWallet derives child 0 below it, so this is
 * the key at m/44'/60'/0'/0/0/0.
 */
const ALICE_MAIN_KEY = '0x020a689d5bcd523c8572bf03fc0c11f0b7d2f6deccdddf80a8bcfa0c8fee6d11b7';

// The wallet code keeps the node of the last phrase in a module variable, which would otherwise
// outlive a test.
beforeEach(clearDecryptKeyCache);

describe('keys and signatures are the same in every client of the service', () => {
  test('password hash and password key', () => {
    expect(hashSHA256('abc')).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad');
    // 32 derived bytes give 64 hex digits. With another salt or round count, phrases already
    // encrypted under a password could no longer be opened.
    expect(deriveKey('Vorlix#2024')).toBe('0b1ab0e25403b16fc76abbeb0ab404a078999ed869b7045c311c6925b5aa069e');
  });

  test.each([
    [ALICE, ALICE_MAIN_KEY],
    [
      'legal winner thank year wave sausage worth useful legal winner thank yellow',
      '0x0386cf10dc7aa6cb65bc83001483c797dfe80c1c5dd7d35aa9d308baf0700822d8',
    ],
    [
      'letter advice cage absurd amount doctor acoustic avoid letter advice cage above',
      '0x02e55b9fac45ad928ed5e1a6c50d6e0c751c4bcd0f21d460a0e7959f1f0bbc7814',
    ],
    [OLIVIA, '0x0222ac29727016cf1ae40544204ca539238c4fed45c26f9df9aab0860451104f98'],
    [
      'scheme spot photo card baby mountain device kick cradle pact join borrow',
      '0x03f1adc65aae96aa5352f0daec48b83409c333f21a5dbe71acc7bdf271b9662bc3',
    ],
    [
      'gravity machine north sort system female filter attitude volume fold club stay feature office ecology stable narrow fog',
      '0x03ec275f697813460d6693c5891d3144bc192faabb0363556ef306372661bb3fc1',
    ],
  ])('main key of "%s"', (phrase, publicKey) => {
    expect(generateWallet(phrase).publicKey).toBe(publicKey);
  });

  test('xpub, from which anyone derives the same address keys', () => {
    expect(getXpubFromSeed(ALICE)).toBe(ALICE_XPUB);
    expect(getPublicKeyFromXpub(ALICE_XPUB, 0)).toBe(ALICE_MAIN_KEY);
    // Works without the phrase because address keys are unhardened children. Escrow keys are
    // hardened, so the xpub can't give them.
    expect(getPublicKeyFromXpub(ALICE_XPUB, 7)).toBe(generateWallet(ALICE, 7).publicKey);
  });

  test('escrow key of a workspace', () => {
    // The index comes from the first 8 hex digits of a hash, masked to 31 bits. That leaves room
    // for the hardened offset: 404182517 + 2147483648 = 2551666165 still fits in 32 bits.
    expect(escrowDerivePathFor('ws_1')).toBe(404182517);
    expect(deriveWorkspaceEscrowWallet(OLIVIA, 404182517).publicKey).toBe(
      '0x03a74bc1762537c2a04a06c8a7b2670a83593c516cd7d78895329858149dcda53c',
    );
  });

  test('personal-message signature', () => {
    const message = 'totp:resetalice1700000000000';
    const { signMessage, publicKey } = generateWallet(ALICE);
    const signature = signMessage(message);
    // 65 bytes: r and s take 128 digits, then v is 27 or 28, which is 1b or 1c.
    expect(signature).toMatch(/^0x[0-9a-f]{128}1[bc]$/);
    expect(signMessage(toUtf8Bytes(message))).toBe(signature);

    const bytes = hexToBytes(signature.slice(2));
    // The curve library wants the recovery bit in front and without the 27, so a last byte of 28
    // becomes a first byte of 1.
    const recoverable = Uint8Array.of(bytes[64]! - 27, ...bytes.subarray(0, 64));
    // The prefix counts bytes, not characters. Here message.length, 28, serves for both because
    // the message is plain ASCII.
    const digest = keccak_256(toUtf8Bytes(`\x19Ethereum Signed Message:\n${message.length}${message}`));
    // The digest is final. Without prehash: false the library would hash it again and recover some
    // other key.
    const signer = secp256k1.recoverPublicKey(recoverable, digest, { prehash: false });
    expect(`0x${bytesToHex(signer)}`).toBe(publicKey);
  });
});

describe('AES texts', () => {
  const key = deriveKey('Vorlix#2024')!;

  test('only the first half of a key text counts, and every text gets an IV of its own', () => {
    const encrypted = encryptAES256CBC('Grüße ✉️', key);
    // A 16-byte IV in hex, a colon, then whole 16-byte blocks.
    expect(encrypted).toMatch(/^[0-9a-f]{32}:([0-9a-f]{32})+$/);
    expect(encryptAES256CBC('Grüße ✉️', key)).not.toBe(encrypted);
    expect(decryptAES256CBC(encrypted.toUpperCase(), key.slice(0, 32))).toBe('Grüße ✉️');
  });

  // In order: nothing, no colon, parts that are too short, an IV without any block, and a block
  // that lacks one digit.
  test.each(['', 'plain text', 'ab:cd', `${'a'.repeat(32)}:`, `${'a'.repeat(32)}:${'b'.repeat(31)}`])(
    'refuses the malformed text "%s"',
    (text) => expect(() => decryptAES256CBC(text, key)).toThrow('Malformed'),
  );

  test.each(['Sunflower 7', 'Подсолнух и ещё семь цветов в саду за домом', '☀️'.repeat(40)])(
    'a mail password of any length and script decrypts its text: %s',
    (password) => expect(decryptAES256P(encryptAES256P('secret', password), password)).toBe('secret'),
  );
});

describe('seed phrases', () => {
  test('a new one is valid and has 12 words', () => {
    // 16 random bytes are 128 bits; with 4 checksum bits they make 132, or 12 words of 11 bits.
    const phrase = generateMnemonic();
    expect(phrase.split(' ')).toHaveLength(12);
    expect(isSeedPhrase(phrase)).toBe(true);
    // All twelve words are in the list, but the last one also carries the checksum, which for this
    // entropy requires "about".
    expect(() => generateWallet(`${'abandon '.repeat(11)}abandon`)).toThrow('Invalid seed phrase');
  });

  test('a password is refused if the decrypted text is no valid phrase', () => {
    const key = deriveKey('Vorlix#2024')!;
    const encrypted = encryptAES256CBC(ALICE, key);
    expect(openSeedPhrase(encrypted, 'Vorlix#2024')).toBe(ALICE);
    expect(openSeedPhrase(encryptAES256CBC(` ${ALICE}\n`, key), 'Vorlix#2024')).toBe(ALICE);
    // A wrong key usually breaks the padding, which throws, but now and then it yields garbage.
    // Both must end as null.
    expect(openSeedPhrase(encrypted, 'Vorlix#2025')).toBeNull();
    // Reaches the second case reliably: the key is right and decryption succeeds, yet the text is
    // no phrase.
    expect(openSeedPhrase(encryptAES256CBC('q\u0003\ufffd', key), 'Vorlix#2024')).toBeNull();
    expect(openSeedPhrase('not encrypted', 'Vorlix#2024')).toBeNull();
  });
});

describe('encrypting for a public key', () => {
  const { privateKey, publicKey } = generateWallet(ALICE);

  test('only the private key decrypts the text', () => {
    const secret = generateSecretKey();
    expect(secret).toMatch(/^[0-9a-f]{32}$/);
    expect(decryptECIES(encryptECIES(secret, publicKey), privateKey)).toBe(secret);
    // Given a private key, this function encrypts for the public key that belongs to it.
    expect(decryptECIES(encryptSecretECIES(secret, privateKey), privateKey)).toBe(secret);
    expect(decryptECIESHex(encryptSecretECIES('hi', publicKey), privateKey)).toBe('6869');
    // A failure comes back as text instead of being thrown, so a caller must look at the result
    // before using it as a secret.
    expect(decryptECIES(encryptECIES(secret, publicKey), generateWallet(ALICE, 1).privateKey)).toMatch(
      /^Decryption error: ./,
    );
    expect(decryptECIES('', 'no key')).toMatch(/^Decryption error: ./);
  });

  test('white space around a workspace key is ignored', () => {
    const sealed = sealSeedForWorkspace(ALICE, ` ${publicKey}\n`);
    expect(sealed).toMatch(/^04[0-9a-f]+$/);
    expect(decryptECIES(sealed, privateKey)).toBe(ALICE);
  });
});
