import { cbc } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';

/** AES-CBC of a text's UTF-8 bytes, written in hex. The key's length chooses the variant. */
export const encryptAesCbc = (text: string, key: Uint8Array, iv: Uint8Array): string =>
  bytesToHex(cbc(key, iv).encrypt(utf8ToBytes(text)));

/** Throws on most wrong keys; bytes that are no text come out as "\ufffd". */
export const decryptAesCbc = (hex: string, key: Uint8Array, iv: Uint8Array): string =>
  new TextDecoder().decode(cbc(key, iv).decrypt(hexToBytes(hex)));
