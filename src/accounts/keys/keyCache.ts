import { hashSHA256 } from './hash';

const clearers = new Set<() => void>();

/** Registers a function that clears decrypted keys. It runs at each switch of accounts and each logout. */
export function registerDecryptCacheClearer(clear: () => void): void {
  clearers.add(clear);
}

export function clearDecryptKeyCache(): void {
  for (const clear of clearers) clear();
}

/**
 * Caches values that were derived from a secret, by the secret's hash. Above the limit the oldest value is removed.
 */
export function createKeyCache<Value>(limit: number) {
  const values = new Map<string, Value>();
  registerDecryptCacheClearer(() => values.clear());
  return (secret: string, derive: () => Value): Value => {
    const key = hashSHA256(secret);
    const known = values.get(key);
    if (known !== undefined) return known;
    const value = derive();
    const [oldest] = values.keys();
    if (oldest !== undefined && values.size >= limit) values.delete(oldest);
    values.set(key, value);
    return value;
  };
}
