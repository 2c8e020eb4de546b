import type { AliasRecord } from '../types';

export const INFO_TEXTS = { label: 'Your aliases', title: 'Alias slots' } as const;

interface AliasSlots {
  isAliasesFull: boolean;
  /** At most the limit. */
  aliasesCount: number;
  /** Percent of the limit, not rounded. */
  aliasesProgress: number;
}

/** `countedAddresses` includes the main address, which doesn't count towards the limit. */
export function countAliasSlots(countedAddresses: number, maxAliasesCount: number): AliasSlots {
  const used = Math.max(0, countedAddresses - 1);
  const isAliasesFull = used >= maxAliasesCount;
  const aliasesCount = isAliasesFull ? maxAliasesCount : used;
  return {
    isAliasesFull,
    aliasesCount,
    aliasesProgress: isAliasesFull ? 100 : (aliasesCount * 100) / maxAliasesCount,
  };
}

export function withoutMainAddress(aliases: AliasRecord[]): AliasRecord[] {
  return aliases.filter(({ main }) => !main);
}
