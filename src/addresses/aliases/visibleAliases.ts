import type { AliasRecord } from '../types';

const isOffered = ({ main, active, addressType }: AliasRecord) =>
  !main && addressType !== 'hidden-alias' && (addressType !== 'short-alias' || active);

/** The aliases by which the mailbox can be filtered, short ones first. */
export function getVisibleAliases(aliases: readonly AliasRecord[] | null | undefined): AliasRecord[] {
  const offered = (aliases ?? []).filter(isOffered);
  const isShort = ({ addressType }: AliasRecord) => addressType === 'short-alias';
  return [...offered.filter(isShort), ...offered.filter((alias) => !isShort(alias))];
}
