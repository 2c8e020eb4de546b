import {
  deriveKey,
  encryptAES256CBC,
  generateMnemonic,
  generateWallet,
  getXpubFromSeed,
  hashSHA256,
} from '@/accounts/keys';

/** What an account is created with, and what it gets with a new seed phrase. */
export interface WalletCredentials {
  hashedPassword: string;
  encryptedSeedPhrase: string;
  xpub: string;
  /** Of the main address. */
  publicKey: string;
}

/** Null when no key can be derived from the password. Throws on a phrase that gives no keys. */
export function buildWalletCredentialsFromPhrase(phrase: string, password: string): WalletCredentials | null {
  const words = phrase.trim();
  const secret = password.trim();
  const key = deriveKey(secret);
  if (key === undefined) return null;
  return {
    hashedPassword: hashSHA256(secret),
    encryptedSeedPhrase: encryptAES256CBC(words, key),
    xpub: getXpubFromSeed(words),
    publicKey: generateWallet(words).publicKey,
  };
}

const DRAWING_MS = 32;

/**
 * Null where they can't be made. Making them holds up the screen for a moment: whatever shows that it has begun is drawn
 * before.
 */
export async function makeCredentials(phrase: string, password: string): Promise<WalletCredentials | null> {
  await new Promise((resolve) => setTimeout(resolve, DRAWING_MS));
  try {
    return buildWalletCredentialsFromPhrase(phrase, password);
  } catch (error) {
    console.error('[Auth] The keys could not be made:', error);
    return null;
  }
}

/** Null where the device gives no random numbers: no phrase is better than one that others can guess. */
export function makeSeedPhrase(): string | null {
  try {
    return generateMnemonic();
  } catch (error) {
    console.error('[Auth] The seed phrase could not be made:', error);
    return null;
  }
}
