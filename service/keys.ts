import { cbc } from '@noble/ciphers/aes.js';
import { secp256k1 } from '@noble/curves/secp256k1.js';
import { pbkdf2 } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { keccak_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, concatBytes, hexToBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { HDKey } from '@scure/bip32';
import { mnemonicToSeedWebcrypto } from '@scure/bip39';
import { decrypt, encrypt } from 'eciesjs';

// Written separately from the application's key code on purpose. Both sides implement the same formats, so a mistake in
// one shows in the tests.

const PASSWORD_SALT = '$2a$10$Wq5bLhRc2XvNpy8KfGmToe';
const ACCOUNT_PATH = "m/44'/60'/0'/0/0";
const HARDENED = 0x80000000;

export const AES_TEXT = /^[0-9a-f]{32}:(?:[0-9a-f]{32})+$/;
export const SEALED = /^04[0-9a-f]{128}(?:[0-9a-f]{2}){33,}$/;
export const PUBLIC_KEY = /^0x0[23][0-9a-f]{64}$/;
export const SIGNATURE = /^0x[0-9a-f]{130}$/;

export function sha256Hex(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)));
}

/** The 32-character key made from a password. It encrypts the seed phrase. */
export function passwordKey(password: string): string {
  const key = pbkdf2(sha256, utf8ToBytes(password), utf8ToBytes(PASSWORD_SALT), { c: 1000, dkLen: 32 });
  return bytesToHex(key).slice(0, 32);
}

/** The key of password mail: the password, padded with blanks. */
export function messagePasswordKey(password: string): Uint8Array {
  return utf8ToBytes(password.padEnd(32, ' ')).slice(0, 32);
}

function keyBytes(key: string | Uint8Array): Uint8Array {
  return typeof key === 'string' ? utf8ToBytes(key) : key;
}

export function encryptText(text: string, key: string | Uint8Array): string {
  const iv = randomBytes(16);
  return `${bytesToHex(iv)}:${bytesToHex(cbc(keyBytes(key), iv).encrypt(utf8ToBytes(text)))}`;
}

export function decryptText(cipherText: string, key: string | Uint8Array): string {
  const [iv = '', content = ''] = cipherText.split(':');
  const plain = cbc(keyBytes(key), hexToBytes(iv)).decrypt(hexToBytes(content));
  return new TextDecoder('utf-8', { fatal: true }).decode(plain);
}

export async function accountNode(phrase: string): Promise<HDKey> {
  return HDKey.fromMasterSeed(await mnemonicToSeedWebcrypto(phrase)).derive(ACCOUNT_PATH);
}

function publicKeyOf(node: HDKey): string {
  return `0x${bytesToHex(node.publicKey!)}`;
}

/** The key of the address at `derivePath`. Null when the text is no extended public key. */
export function childPublicKey(xpub: string, derivePath: number): string | null {
  try {
    return publicKeyOf(HDKey.fromExtendedKey(xpub).deriveChild(derivePath));
  } catch {
    return null;
  }
}

export function escrowIndex(workspaceId: string): number {
  const hash = sha256(utf8ToBytes(`vorlix:escrow:${workspaceId}`));
  return new DataView(hash.buffer, hash.byteOffset).getUint32(0) & 0x7fffffff;
}

export function escrowPublicKey(node: HDKey, workspaceId: string): string {
  return publicKeyOf(node.deriveChild(escrowIndex(workspaceId) + HARDENED));
}

function personalMessageHash(text: string): Uint8Array {
  const message = utf8ToBytes(text);
  return keccak_256(concatBytes(utf8ToBytes(`\x19Ethereum Signed Message:\n${message.length}`), message));
}

/** Signs with the account's main key. */
export function signText(text: string, node: HDKey): string {
  const signature = secp256k1.sign(personalMessageHash(text), node.deriveChild(0).privateKey!, {
    prehash: false,
    format: 'recovered',
  });
  return `0x${bytesToHex(signature.subarray(1))}${(signature[0]! + 27).toString(16)}`;
}

/** The public key of the signer. Null when the signature is invalid. */
export function recoverSigner(text: string, signature: string): string | null {
  if (!SIGNATURE.test(signature)) return null;
  const bytes = hexToBytes(signature.slice(2));
  const recovery = bytes[64]! >= 27 ? bytes[64]! - 27 : bytes[64]!;
  if (recovery > 1) return null;
  try {
    const recovered = concatBytes(new Uint8Array([recovery]), bytes.subarray(0, 64));
    const key = secp256k1.recoverPublicKey(recovered, personalMessageHash(text), { prehash: false });
    return `0x${bytesToHex(key)}`;
  } catch {
    return null;
  }
}

export function seal(content: string | Uint8Array, publicKey: string): string {
  return bytesToHex(encrypt(publicKey, keyBytes(content)));
}

export function unseal(sealed: string, node: HDKey, derivePath: number): Uint8Array {
  return decrypt(node.deriveChild(derivePath).privateKey!, hexToBytes(sealed));
}

/** The key and text that encrypt one user-to-user message. */
export function newMessageSecret(): string {
  return bytesToHex(randomBytes(16));
}
