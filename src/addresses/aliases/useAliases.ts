import { useMemo } from 'react';
import { useAppSelector } from '@/store/hooks';
import { selectMaxAliasesCount } from './aliasSlice';
import { countAliasSlots, INFO_TEXTS, withoutMainAddress } from './aliasSummary';

/** The account's aliases, and how many of the allowed ones they are. */
export function useAliases() {
  const aliases = useAppSelector((state) => state.alias.data);
  const countedAddresses = useAppSelector((state) => state.alias.defaultAliasesCount);
  const maxAliasesCount = useAppSelector(selectMaxAliasesCount);

  return useMemo(() => {
    const currentAliases = withoutMainAddress(aliases);
    return {
      aliases,
      currentAliases,
      hasAliases: currentAliases.length > 0,
      maxAliasesCount,
      ...countAliasSlots(countedAddresses, maxAliasesCount),
      INFO_TEXTS,
    };
  }, [aliases, countedAddresses, maxAliasesCount]);
}
