import type { AliasRecord } from '@/addresses/types';

/** How an address is called in lists of addresses. */
export function aliasDisplayName({ name, address, main }: AliasRecord): string {
  const title = name?.trim() || address.split('@', 1)[0]!;
  return main ? `${title} (default)` : title;
}
