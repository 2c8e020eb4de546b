import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { ECIES_CONFIG, encrypt, PrivateKey, PublicKey } from 'eciesjs';
import { symDecrypt } from 'eciesjs/utils';
import { createKeyCache } from './keyCache';

const PRIVATE_KEY_HEX_LENGTH = 64;

export const DECRYPTION_ERROR_PREFIX = 'Decryption error: ';

/** Parsing a private key costs a curve multiplication, and one message asks for the same key again and again. */
const getParsedKey = createKeyCache<PrivateKey>(32);
const parsePrivateKey = (privateKey: string) =>
  getParsedKey(privateKey, () => PrivateKey.fromHex(privateKey));

function withoutHexPrefix(text: string): string {
  return text.replace(/^0x/i, '');
}

export function encryptECIES(plainText: string, publicKey: string): string {
  return bytesToHex(encrypt(publicKey, utf8ToBytes(plainText)));
}

/** Takes a private key as well: the text is then sealed to its public half. */
export function encryptSecretECIES(plainText: string, key: string): string {
  const isPrivate = withoutHexPrefix(key).length === PRIVATE_KEY_HEX_LENGTH;
  return encryptECIES(plainText, isPrivate ? PrivateKey.fromHex(key).publicKey.toHex(false) : key);
}

/** Seals a member's phrase so that the owner of the workspace can open it. */
export function sealSeedForWorkspace(phrase: string, workspacePublicKey: string): string {
  return encryptECIES(phrase, workspacePublicKey.trim());
}

function decrypt(cipherText: string, privateKey: string, write: (plain: Uint8Array) => string): string {
  try {
    const sealed = hexToBytes(withoutHexPrefix(cipherText));
    const key = parsePrivateKey(privateKey);
    const ephemeralKey = new PublicKey(sealed.subarray(0, ECIES_CONFIG.ephemeralKeySize));
    const sharedKey = ephemeralKey.decapsulate(key, ECIES_CONFIG.isHkdfKeyCompressed);
    return write(symDecrypt(ECIES_CONFIG, sharedKey, sealed.subarray(ECIES_CONFIG.ephemeralKeySize)));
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
