import type { AliasRecord } from '../types';

/** Those whose address or name holds what was typed; all of them while nothing was. */
export function findAliases(aliases: readonly AliasRecord[], typed: string): readonly AliasRecord[] {
  const query = typed.trim().toLowerCase();
  if (query === '') return aliases;
  return aliases.filter(({ address, name }) =>
    [address, name].some((text) => text?.toLowerCase().includes(query)),
  );
}

export const toggleId = (ids: readonly string[], id: string): string[] =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
