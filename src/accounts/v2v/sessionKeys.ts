import { generateWallet, hashSHA256, openSeedPhrase, registerDecryptCacheClearer } from '../keys';

type Text = string | null | undefined;

interface V2VSessionKeys {
  /** Null when the password did not open the phrase; that is remembered as well. */
  seed: string | null;
  privateKeyByPath: Map<number, string>;
}

const SESSION_LIMIT = 4;

/** The password key and the seed are worked out once per password and phrase, not once per message. */
const sessions = new Map<string, V2VSessionKeys>();

export function clearV2VSessionKeyCache(): void {
  sessions.clear();
}

registerDecryptCacheClearer(clearV2VSessionKeyCache);

function getSessionKeys(password: Text, phrases: Text): V2VSessionKeys {
  if (!password || !phrases) return { seed: null, privateKeyByPath: new Map() };
  const cacheKey = hashSHA256(`${phrases}\0${password}`);
  const known = sessions.get(cacheKey);
  if (known) return known;
  const keys: V2VSessionKeys = { seed: openSeedPhrase(phrases, password), privateKeyByPath: new Map() };
  if (sessions.size >= SESSION_LIMIT) {
    const [oldest] = sessions.keys();
    if (oldest !== undefined) sessions.delete(oldest);
  }
  sessions.set(cacheKey, keys);
  return keys;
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
