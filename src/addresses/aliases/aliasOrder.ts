import type { AliasRecord } from '../types';

const isShort = ({ addressType }: AliasRecord) => addressType === 'short-alias';

/**
 * The account's other identities as its page lists them: those that receive mail first, the short ones before others of
 * the same state.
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

/** Of a short address, by its place in the list that is shown: neighbours differ. */
export const getSign = (place: number): string => SIGNS[place % SIGNS.length]!;

/** The signs of the short addresses, by id. The others between them don't count. */
export function getBadges(aliases: readonly AliasRecord[]): ReadonlyMap<string, string> {
  return new Map(aliases.filter(isShort).map(({ id }, place) => [id, getSign(place)]));
}
