const clearers = new Set<() => void>();

/** For modules that keep decrypted keys: they are emptied at every switch, logout and wipe. */
export function registerDecryptCacheClearer(clear: () => void): void {
  clearers.add(clear);
}

export function clearDecryptKeyCache(): void {
  for (const clear of clearers) clear();
}
