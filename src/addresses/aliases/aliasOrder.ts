import type { AliasRecord } from '../types';

const isShort = ({ addressType }: AliasRecord) => addressType === 'short-alias';

/**
 * The aliases that the settings page lists: those that receive mail first, and short addresses first among those of the
 * same state.
 */
export function getOtherAliases(
  aliases: readonly AliasRecord[],
  mainAddress: string | undefined,
): AliasRecord[] {
  const getRank = (alias: AliasRecord) => (alias.active ? 0 : 2) + (isShort(alias) ? 0 : 1);
  return aliases
    .filter(
      ({ address, main, addressType }) => !main && address !== mainAddress && addressType !== 'hidden-alias',
    )
    .sort((a, b) => getRank(a) - getRank(b));
}

const SIGNS = ['👑', '💎', '⭐', '🏆', '🍀', '🚀', '🔥'];

/** The emoji of a short address, by its position in the list, so that neighbours differ. */
export const getSign = (place: number): string => SIGNS[place % SIGNS.length]!;

/** The emoji of each short address, by id. Only short addresses count for the position. */
export function getBadges(aliases: readonly AliasRecord[]): ReadonlyMap<string, string> {
  return new Map(aliases.filter(isShort).map(({ id }, place) => [id, getSign(place)]));
}
