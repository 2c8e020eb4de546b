/*
 * Plain helpers for a list of aliases: a search that ignores case and outer spaces, and a switch
 * for selected ids.
 */
import type { AliasRecord } from '../types';

/** The aliases whose address or name contains the typed text. */
export function findAliases(aliases: readonly AliasRecord[], typed: string): readonly AliasRecord[] {
  const query = typed.trim().toLowerCase();
  if (query === '') return aliases;
  return aliases.filter(({ address, name }) =>
    [address, name].some((text) => text?.toLowerCase().includes(query)),
  );
}

/**
 * Returns a new array and leaves `ids` as it was; an added id goes last.
 */
export const toggleId = (ids: readonly string[], id: string): string[] =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
