import { createKeyCache, generateWallet, openSeedPhrase } from '../keys';

type Text = string | null | undefined;

interface V2VSessionKeys {
  /** Null if the password did not open the phrase. That result is cached too. */
  seed: string | null;
  privateKeyByPath: Map<number, string>;
}

/** The password key and the seed are derived once for each password and phrase, not for each message. */
const getCachedKeys = createKeyCache<V2VSessionKeys>(4);

function getSessionKeys(password: Text, phrases: Text): V2VSessionKeys {
  if (!password || !phrases) return { seed: null, privateKeyByPath: new Map() };
  return getCachedKeys(`${phrases}\0${password}`, () => ({
    seed: openSeedPhrase(phrases, password),
    privateKeyByPath: new Map(),
  }));
}

/** Whether the password opens the account's encrypted seed phrase. */
export function canUnlockV2VKeys(password: Text, phrases: Text): boolean {
  return getSessionKeys(password, phrases).seed !== null;
}

/** Returns the private key of the address with this derive path, or '' if the password doesn't open the phrase. */
export function getV2VPrivateKey(password: Text, phrases: Text, derivePath = 0): string {
  const { seed, privateKeyByPath } = getSessionKeys(password, phrases);
  if (seed === null) return '';
  let privateKey = privateKeyByPath.get(derivePath);
  if (privateKey === undefined) {
    privateKey = derivePrivateKey(seed, derivePath);
    privateKeyByPath.set(derivePath, privateKey);
  }
  return privateKey;
}

function derivePrivateKey(seed: string, derivePath: number): string {
  try {
    return generateWallet(seed, derivePath).privateKey;
  } catch {
    return '';
  }
}
