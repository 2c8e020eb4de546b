/*
 * Combines the alias list, the counted addresses and the limit from the store into one object for
 * the UI.
 */
import { useMemo } from 'react';
import { useAppSelector } from '@/store/hooks';
import { selectMaxAliasesCount } from './aliasSlice';
import { countAliasSlots, INFO_TEXTS, withoutMainAddress } from './aliasSummary';

/** The account's aliases, and how many of the allowed ones they are. */
export function useAliases() {
  const aliases = useAppSelector((state) => state.alias.data);
  const countedAddresses = useAppSelector((state) => state.alias.defaultAliasesCount);
  const maxAliasesCount = useAppSelector(selectMaxAliasesCount);

  // The limit comes with the profile.
  const isLimitKnown = useAppSelector(({ user }) => user.data !== null);

  // The object keeps its identity until one of the four inputs changes, so it can serve as a
  // dependency in other hooks.
  return useMemo(() => {
    const currentAliases = withoutMainAddress(aliases);
    const slots = countAliasSlots(countedAddresses, maxAliasesCount);
    // `isAliasesFull` must stay after the spread, as it overrides the value from `slots`. With 16
    // counted addresses and no profile yet it is false, whatever the slots say.
    return {
      aliases,
      currentAliases,
      hasAliases: currentAliases.length > 0,
      maxAliasesCount,
      ...slots,
      isLimitKnown,
      isAliasesFull: isLimitKnown && slots.isAliasesFull,
      INFO_TEXTS,
    };
  }, [aliases, countedAddresses, maxAliasesCount, isLimitKnown]);
}
