import { decryptAES256CBC, deriveKey, hashSHA256, isEncryptedText, isSeedPhrase } from './keys';
import { accountsRegistryService } from './registry';
import type { AuthState } from './types';

type SeedProbeReason =
  'no-phrases' | 'no-password' | 'derive-failed' | 'ok' | 'wrong-password' | 'malformed-phrases';

type Text = string | null | undefined;

/** Tells whether a password opens an encrypted seed phrase, and if not, why. */
export function probeSeedDecryption(phrases: Text, password: Text): SeedProbeReason {
  if (!phrases) return 'no-phrases';
  if (!password) return 'no-password';
  const key = deriveKey(password);
  if (key === undefined) return 'derive-failed';
  try {
    return isSeedPhrase(decryptAES256CBC(phrases, key)) ? 'ok' : 'wrong-password';
  } catch {
    return isEncryptedText(phrases) ? 'wrong-password' : 'malformed-phrases';
  }
}

type PhraseDescription =
  | { present: false }
  | {
      present: true;
      fingerprint: string;
      parts: number;
      ivLength: number;
      cipherLength: number;
      wellFormed: boolean;
    };

/** Distinguishes stored phrases in a log without showing them. */
const getFingerprint = (phrases: string): string => hashSHA256(phrases).slice(0, 8);

export function describePhrases(phrases: Text): PhraseDescription {
  if (!phrases) return { present: false };
  const parts = phrases.split(':');
  return {
    present: true,
    fingerprint: getFingerprint(phrases),
    parts: parts.length,
    ivLength: parts[0]?.length ?? 0,
    cipherLength: parts[1]?.length ?? 0,
    wellFormed: isEncryptedText(phrases),
  };
}

export interface SeedDecryptReport {
  context: string;
  reason: SeedProbeReason;
  hasXpub: boolean;
  password: { present: boolean };
  phrases: PhraseDescription;
  accounts: {
    userId: string;
    address: string | undefined;
    isActive: boolean;
    hasXpub: boolean;
    phraseFingerprint: string | null;
    seedOpensWithStoredPassword: SeedProbeReason;
  }[];
  error?: string;
}

/**
 * Logs a report that distinguishes a wrong password from damaged data. It never contains a password, a key or anything
 * derived from them.
 */
export function logSeedDecryptFailure(
  context: string,
  attempt: { phrases: Text; password: Text; xpub?: Text; error?: unknown },
): SeedDecryptReport {
  const { phrases, password, xpub, error } = attempt;
  const { accounts, activeUserId } = accountsRegistryService.getRegistry();
  const report: SeedDecryptReport = {
    context,
    reason: probeSeedDecryption(phrases, password),
    hasXpub: !!xpub,
    password: { present: !!password },
    phrases: describePhrases(phrases),
    accounts: accounts.map((account) => ({
      userId: account.userId,
      address: account.mainAddress,
      isActive: account.userId === activeUserId,
      hasXpub: !!account.xpub,
      phraseFingerprint: account.encryptedSeedPhrase ? getFingerprint(account.encryptedSeedPhrase) : null,
      seedOpensWithStoredPassword: probeSeedDecryption(account.encryptedSeedPhrase, account.password),
    })),
    ...(error !== undefined && { error: error instanceof Error ? error.message : String(error) }),
  };
  console.warn(`[SeedDecrypt] ${context}`, report);
  return report;
}

/**
 * Whether to save a rebuilt extended public key in the service's profile. Profiles of an organisation's members are
 * left alone.
 */
export function shouldPatchProfileXpub({ user }: { user: AuthState }): boolean {
  return !(user.data?.isEnterprise === true && user.data.id === user.activeUserId);
}
