import { cbc } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';

/** Encrypts the text's UTF-8 bytes with AES-CBC. The result is hex. The key's length chooses the variant. */
export const encryptAesCbc = (text: string, key: Uint8Array, iv: Uint8Array): string =>
  bytesToHex(cbc(key, iv).encrypt(utf8ToBytes(text)));

/** Throws on most wrong keys. With the others the result holds "\ufffd" where the bytes are no text. */
export const decryptAesCbc = (hex: string, key: Uint8Array, iv: Uint8Array): string =>
  new TextDecoder().decode(cbc(key, iv).decrypt(hexToBytes(hex)));
