import { createKeyCache, generateWallet, openSeedPhrase } from '../keys';

type Text = string | null | undefined;

interface V2VSessionKeys {
  /** Null when the password did not open the phrase; that is remembered as well. */
  seed: string | null;
  privateKeyByPath: Map<number, string>;
}

/** The password key and the seed are worked out once per password and phrase, not once per message. */
const getCachedKeys = createKeyCache<V2VSessionKeys>(4);

function getSessionKeys(password: Text, phrases: Text): V2VSessionKeys {
  if (!password || !phrases) return { seed: null, privateKeyByPath: new Map() };
  return getCachedKeys(`${phrases}\0${password}`, () => ({
    seed: openSeedPhrase(phrases, password),
    privateKeyByPath: new Map(),
  }));
}

/** Whether the password opens the account's encrypted phrase. */
export function canUnlockV2VKeys(password: Text, phrases: Text): boolean {
  return getSessionKeys(password, phrases).seed !== null;
}

/** The private key of the address with this derive path; the empty text when there is none to be had. */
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
