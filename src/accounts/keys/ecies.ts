import { gcm } from '@noble/ciphers/aes.js';
import { hkdf } from '@noble/hashes/hkdf.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { randomBytes } from '@/platform/random';
import { secp256k1 } from './curve';

/** An encrypted text consists of the one-time public key, nonce, tag and cipher text. */
const EPHEMERAL_KEY_LENGTH = 65;
const NONCE_LENGTH = 16;
const TAG_LENGTH = 16;

const PRIVATE_KEY_HEX_LENGTH = 64;

export const DECRYPTION_ERROR_PREFIX = 'Decryption error: ';

function withoutHexPrefix(text: string): string {
  return text.replace(/^0x/i, '');
}

/** Derives the shared key of two key pairs. The one-time public key is part of its input. */
function getCommonKey(privateKey: Uint8Array, publicKey: Uint8Array, ephemeralKey: Uint8Array): Uint8Array {
  const sharedPoint = secp256k1.getSharedSecret(privateKey, publicKey, false);
  return hkdf(sha256, concatBytes(ephemeralKey, sharedPoint), undefined, undefined, 32);
}

function encrypt(key: Uint8Array, plain: Uint8Array): Uint8Array {
  const nonce = randomBytes(NONCE_LENGTH);
  const encrypted = gcm(key, nonce).encrypt(plain);
  const tagStart = encrypted.length - TAG_LENGTH;
  return concatBytes(nonce, encrypted.subarray(tagStart), encrypted.subarray(0, tagStart));
}

function decryptSealed(key: Uint8Array, sealed: Uint8Array): Uint8Array {
  const tagEnd = NONCE_LENGTH + TAG_LENGTH;
  const tag = sealed.subarray(NONCE_LENGTH, tagEnd);
  return gcm(key, sealed.subarray(0, NONCE_LENGTH)).decrypt(concatBytes(sealed.subarray(tagEnd), tag));
}

/** Other systems may omit the first byte, which marks a public key as uncompressed. */
function readPublicKey(text: string): Uint8Array {
  const bytes = hexToBytes(withoutHexPrefix(text));
  return bytes.length === 64 ? concatBytes(Uint8Array.of(4), bytes) : bytes;
}

function seal(plainText: string, publicKey: Uint8Array): string {
  const secretKey = secp256k1.utils.randomSecretKey();
  const ephemeralKey = secp256k1.getPublicKey(secretKey, false);
  const key = getCommonKey(secretKey, publicKey, ephemeralKey);
  return bytesToHex(concatBytes(ephemeralKey, encrypt(key, utf8ToBytes(plainText))));
}

export function encryptECIES(plainText: string, publicKey: string): string {
  return seal(plainText, readPublicKey(publicKey));
}

/** Also accepts a private key, and then encrypts for its public half. */
export function encryptSecretECIES(plainText: string, key: string): string {
  const bare = withoutHexPrefix(key);
  if (bare.length !== PRIVATE_KEY_HEX_LENGTH) return encryptECIES(plainText, key);
  return seal(plainText, secp256k1.getPublicKey(hexToBytes(bare)));
}

/** Encrypts a member's seed phrase for the owner of the workspace. */
export function sealSeedForWorkspace(phrase: string, workspacePublicKey: string): string {
  return encryptECIES(phrase, workspacePublicKey.trim());
}

function decrypt(cipherText: string, privateKey: string, write: (plain: Uint8Array) => string): string {
  try {
    const sealed = hexToBytes(withoutHexPrefix(cipherText));
    const ephemeralKey = sealed.subarray(0, EPHEMERAL_KEY_LENGTH);
    const key = getCommonKey(hexToBytes(withoutHexPrefix(privateKey)), ephemeralKey, ephemeralKey);
    return write(decryptSealed(key, sealed.subarray(EPHEMERAL_KEY_LENGTH)));
  } catch (error) {
    return DECRYPTION_ERROR_PREFIX + (error instanceof Error ? error.message : String(error));
  }
}

/** Never throws. On failure it returns a text that begins with `DECRYPTION_ERROR_PREFIX`. */
export function decryptECIES(cipherText: string, privateKey: string): string {
  return decrypt(cipherText, privateKey, (plain) => new TextDecoder().decode(plain));
}

export function decryptECIESHex(cipherText: string, privateKey: string): string {
  return decrypt(cipherText, privateKey, bytesToHex);
}
