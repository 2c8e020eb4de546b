import { keccak_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { HARDENED_OFFSET, HDKey } from '@scure/bip32';
import { phraseToSeed } from '@/platform/keyDerivation';
import { secp256k1 } from './curve';
import { hashSHA256 } from './hash';
import { registerDecryptCacheClearer } from './keyCache';

const ACCOUNT_PATH = "m/44'/60'/0'/0/0";

/** The key pair of one address, as texts in the form that the service expects. */
interface AddressKey {
  privateKey: string;
  /** Compressed. */
  publicKey: string;
  /** Personal-message signature (EIP-191): r, s and v in hex. */
  signMessage: (message: string | Uint8Array) => string;
}

/** One message may need the keys of all aliases. They share this parent node, which is slow to derive. */
let lastNode: { phrase: string; node: HDKey } | null = null;
registerDecryptCacheClearer(() => {
  lastNode = null;
});

function getAccountNode(phrase: string): HDKey {
  if (lastNode?.phrase === phrase) return lastNode.node;
  const node = HDKey.fromMasterSeed(phraseToSeed(phrase)).derive(ACCOUNT_PATH);
  lastNode = { phrase, node };
  return node;
}

/** For a phrase that the user typed only as proof: keeps nothing of it in the cache. */
export function deriveWithoutTrace<Result>(derive: () => Result): Result {
  const before = lastNode;
  try {
    return derive();
  } finally {
    lastNode = before;
  }
}

function toHexText(bytes: Uint8Array | null): string {
  if (!bytes) throw new Error('Key is missing');
  return `0x${bytesToHex(bytes)}`;
}

/**
 * The hash that is signed for a personal message. Its prefix prevents the signature from being valid for anything else.
 */
export function hashPersonalMessage(message: string | Uint8Array): Uint8Array {
  const bytes = typeof message === 'string' ? utf8ToBytes(message) : message;
  const head = utf8ToBytes(`\x19Ethereum Signed Message:\n${bytes.length}`);
  return keccak_256(concatBytes(head, bytes));
}

function signPersonalMessage(privateKey: Uint8Array, message: string | Uint8Array): string {
  const signature = secp256k1.sign(hashPersonalMessage(message), privateKey, {
    prehash: false,
    format: 'recovered',
  });
  const recovery = signature[0] ?? 0;
  return toHexText(concatBytes(signature.subarray(1), Uint8Array.of(27 + recovery)));
}

function toAddressKey(node: HDKey): AddressKey {
  const { privateKey } = node;
  if (!privateKey) throw new Error('Key is missing');
  return {
    privateKey: toHexText(privateKey),
    publicKey: toHexText(node.publicKey),
    signMessage: (message) => signPersonalMessage(privateKey, message),
  };
}

/**
 * Derives the key pair of the address with this derive path. 0 is the main address. Throws if the phrase is invalid.
 */
export function generateWallet(phrase: string, index = 0): AddressKey {
  return toAddressKey(getAccountNode(phrase).deriveChild(index));
}

export function getXpubFromSeed(phrase: string): string {
  return getAccountNode(phrase).publicExtendedKey;
}

export function getPublicKeyFromXpub(xpub: string, index: number): string {
  return toHexText(HDKey.fromExtendedKey(xpub).deriveChild(index).publicKey);
}

/** The derive path of a workspace's escrow key, below its owner's account node. */
export function escrowDerivePathFor(workspaceId: string): number {
  return Number.parseInt(hashSHA256(`vorlix:escrow:${workspaceId}`).slice(0, 8), 16) & 0x7fffffff;
}

export function deriveWorkspaceEscrowWallet(ownerPhrase: string, escrowIndex: number): AddressKey {
  return toAddressKey(getAccountNode(ownerPhrase).deriveChild(HARDENED_OFFSET + escrowIndex));
}
