const ATTACHMENT_CACHE_MAX_BYTES = 209_715_200;
const ATTACHMENT_CACHE_MAX_AGE_MS = 604_800_000;

export interface CacheEntry {
  name: string;
  path: string;
  size: number;
  usedAt: number;
}

/**
 * Chooses the entries to delete: those unused for too long, and then the ones used longest ago until the rest fits.
 */
export function chooseSurplus(entries: readonly CacheEntry[], now: number): CacheEntry[] {
  const newestFirst = [...entries].sort((one, other) => other.usedAt - one.usedAt);
  let total = 0;
  return newestFirst.filter(({ size, usedAt }) => {
    if (now - usedAt > ATTACHMENT_CACHE_MAX_AGE_MS) return true;
    total += size;
    return total > ATTACHMENT_CACHE_MAX_BYTES;
  });
}
