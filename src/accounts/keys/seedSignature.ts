import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { getServiceTime } from '../serviceTime';
import { secp256k1 } from './curve';
import { isSeedPhrase } from './seedPhrase';
import { deriveWithoutTrace, generateWallet, getPublicKeyFromXpub, hashPersonalMessage } from './wallet';

/** Actions for which the service wants a signature made with the account's seed phrase, in addition to a session. */
export const SEED_SIGNATURE_ACTIONS = {
  WORKSPACE_SCHEDULE_DELETION: 'workspace:schedule-deletion',
  WORKSPACE_DELETE: 'workspace:delete',
  WORKSPACE_ESCROW: 'workspace:escrow',
  ENTERPRISE_ACCOUNT_DESTROY: 'enterprise:account-destroy',
  MEMBER_SECURITY_KEY_DELETE: 'member:security-key-delete',
  MEMBER_TOTP_DELETE: 'member:totp-delete',
  OWN_TOTP_RESET: 'totp:reset',
} as const;

type SeedSignatureAction = (typeof SEED_SIGNATURE_ACTIONS)[keyof typeof SEED_SIGNATURE_ACTIONS];

/** How long the service accepts a signature. */
export const SEED_SIGNATURE_TTL_MS = 300_000;

/** The fields that prove to the service that the sender has the account's seed phrase. */
export interface SeedSignedBody {
  signature: string;
  /** Milliseconds since the epoch. */
  issuedAt: number;
}

export const normalizeSeedPhrase = (text: string): string => text.trim().toLowerCase().split(/\s+/).join(' ');

export const isValidSeedPhrase = (text: string): boolean => isSeedPhrase(normalizeSeedPhrase(text));

/** Whether the phrase belongs to the account with this extended public key. */
export function isSeedForXpub(phrase: string, xpub: string | null | undefined): boolean {
  if (!xpub || !isValidSeedPhrase(phrase)) return false;
  try {
    const { publicKey } = deriveWithoutTrace(() => generateWallet(normalizeSeedPhrase(phrase)));
    return publicKey === getPublicKeyFromXpub(xpub, 0);
  } catch {
    return false; // a malformed extended key
  }
}

export const buildSeedSignatureMessage = (
  action: SeedSignatureAction,
  targetId: string,
  issuedAt: number,
): string => `${action}${targetId}${issuedAt}`;

/** Signs an action. Call it right before the request, since the signature expires. Errors never contain the phrase. */
export async function signSeedAction({
  seed,
  action,
  targetId,
  issuedAt = getServiceTime(),
}: {
  seed: string;
  action: SeedSignatureAction;
  targetId: string;
  issuedAt?: number;
}): Promise<SeedSignedBody> {
  if (!isValidSeedPhrase(seed)) throw new Error('Invalid seed phrase');
  if (!targetId) throw new Error('Missing signature target');
  const message = buildSeedSignatureMessage(action, targetId, issuedAt);
  const key = deriveWithoutTrace(() => generateWallet(normalizeSeedPhrase(seed)));
  return { signature: key.signMessage(message), issuedAt };
}

/** Returns the signer's compressed public key, or undefined if the signature is malformed. */
export function recoverSeedSignerPublicKey(
  action: SeedSignatureAction,
  targetId: string,
  issuedAt: number,
  signature: string,
): string | undefined {
  try {
    const bytes = hexToBytes(signature.replace(/^0x/, ''));
    const recovery = (bytes[64] ?? 0) - 27;
    const digest = hashPersonalMessage(buildSeedSignatureMessage(action, targetId, issuedAt));
    const signer = secp256k1.Signature.fromBytes(bytes.subarray(0, 64), 'compact')
      .addRecoveryBit(recovery)
      .recoverPublicKey(digest);
    return `0x${bytesToHex(signer.toBytes(true))}`;
  } catch {
    return undefined;
  }
}
