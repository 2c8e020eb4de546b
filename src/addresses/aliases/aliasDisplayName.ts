import type { AliasRecord } from '../types';

/** The name of an address in lists. */
export function aliasDisplayName({ name, address, main }: AliasRecord): string {
  const title = name?.trim() || address.split('@', 1)[0]!;
  return main ? `${title} (default)` : title;
}
