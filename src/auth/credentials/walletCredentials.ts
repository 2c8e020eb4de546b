import {
  generateMnemonic,
  generateWallet,
  getXpubFromSeed,
  hashSHA256,
  sealSeedPhrase,
} from '@/accounts/keys';

/** The keys of a new account, or of one that gets a new seed phrase. */
export interface WalletCredentials {
  hashedPassword: string;
  encryptedSeedPhrase: string;
  xpub: string;
  /** The main address's key. */
  publicKey: string;
}

/** Null when no key can be derived from the password. Throws on a phrase that gives no keys. */
export function buildWalletCredentialsFromPhrase(phrase: string, password: string): WalletCredentials | null {
  const words = phrase.trim();
  const secret = password.trim();
  const encryptedSeedPhrase = sealSeedPhrase(words, secret);
  if (encryptedSeedPhrase === null) return null;
  return {
    hashedPassword: hashSHA256(secret),
    encryptedSeedPhrase,
    xpub: getXpubFromSeed(words),
    publicKey: generateWallet(words).publicKey,
  };
}

const DRAWING_MS = 32;

/**
 * Null when the keys can't be made. Making them blocks the screen for a moment, so a loading indicator is drawn first.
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

/** Null if the device has no random numbers, because others could guess the phrase. */
export function makeSeedPhrase(): string | null {
  try {
    return generateMnemonic();
  } catch (error) {
    console.error('[Auth] The seed phrase could not be made:', error);
    return null;
  }
}
