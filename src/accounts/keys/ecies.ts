import { secp256k1 } from '@noble/curves/secp256k1.js';
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { ECIES_CONFIG } from 'eciesjs';
import { getSharedKey, hexToPublicKey, symDecrypt, symEncrypt } from 'eciesjs/utils';

const PRIVATE_KEY_HEX_LENGTH = 64;

export const DECRYPTION_ERROR_PREFIX = 'Decryption error: ';

function withoutHexPrefix(text: string): string {
  return text.replace(/^0x/i, '');
}

/**
 * The key that two key pairs have in common. Not left to the library: a multiplication on the curve holds a phone up for
 * a tenth of a second, and the library does three to open a text and six to seal one.
 */
function getCommonKey(privateKey: Uint8Array, publicKey: Uint8Array, ephemeralKey: Uint8Array): Uint8Array {
  return getSharedKey(ephemeralKey, secp256k1.getSharedSecret(privateKey, publicKey, false));
}

function seal(plainText: string, publicKey: Uint8Array): string {
  const secretKey = secp256k1.utils.randomSecretKey();
  const ephemeralKey = secp256k1.getPublicKey(secretKey, false);
  const key = getCommonKey(secretKey, publicKey, ephemeralKey);
  return bytesToHex(concatBytes(ephemeralKey, symEncrypt(ECIES_CONFIG, key, utf8ToBytes(plainText))));
}

export function encryptECIES(plainText: string, publicKey: string): string {
  return seal(plainText, hexToPublicKey(ECIES_CONFIG.ellipticCurve, publicKey));
}

/** Takes a private key as well: the text is then sealed to its public half. */
export function encryptSecretECIES(plainText: string, key: string): string {
  const bare = withoutHexPrefix(key);
  if (bare.length !== PRIVATE_KEY_HEX_LENGTH) return encryptECIES(plainText, key);
  return seal(plainText, secp256k1.getPublicKey(hexToBytes(bare)));
}

/** Seals a member's phrase so that the owner of the workspace can open it. */
export function sealSeedForWorkspace(phrase: string, workspacePublicKey: string): string {
  return encryptECIES(phrase, workspacePublicKey.trim());
}

function decrypt(cipherText: string, privateKey: string, write: (plain: Uint8Array) => string): string {
  try {
    const sealed = hexToBytes(withoutHexPrefix(cipherText));
    const ephemeralKey = sealed.subarray(0, ECIES_CONFIG.ephemeralKeySize);
    const key = getCommonKey(hexToBytes(withoutHexPrefix(privateKey)), ephemeralKey, ephemeralKey);
    return write(symDecrypt(ECIES_CONFIG, key, sealed.subarray(ECIES_CONFIG.ephemeralKeySize)));
  } catch (error) {
    return DECRYPTION_ERROR_PREFIX + (error instanceof Error ? error.message : String(error));
  }
}

/** Never throws: a failure is a text that begins with `DECRYPTION_ERROR_PREFIX`. */
export function decryptECIES(cipherText: string, privateKey: string): string {
  return decrypt(cipherText, privateKey, (plain) => new TextDecoder().decode(plain));
}

export function decryptECIESHex(cipherText: string, privateKey: string): string {
  return decrypt(cipherText, privateKey, bytesToHex);
}
