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

const BADGES = ['👑', '💎', '⭐', '🏆', '🍀', '🚀', '🔥'];

/** The sign of each short address, by its id: neighbours differ. */
export function getBadges(aliases: readonly AliasRecord[]): ReadonlyMap<string, string> {
  return new Map(aliases.filter(isShort).map(({ id }, place) => [id, BADGES[place % BADGES.length]!]));
}
