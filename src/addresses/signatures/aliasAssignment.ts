import type { AliasRecord, SignatureRecord } from '../types';

export const isAliasEligible = ({ addressType }: AliasRecord): boolean => addressType !== 'hidden-alias';

/** The main address first, then those that receive mail; short ones first among those of the same state. */
export function sortAliases(a: AliasRecord, b: AliasRecord): number {
  const getRank = ({ main, active, addressType }: AliasRecord) =>
    (main ? 0 : 4) + (active ? 0 : 2) + (addressType === 'short-alias' ? 0 : 1);
  return getRank(a) - getRank(b);
}

/** The aliases that other signatures use: each alias has at most one. */
export function getTakenAliasIds(
  signatures: readonly SignatureRecord[],
  editedId: string | undefined,
): ReadonlySet<string> {
  return new Set(signatures.filter(({ id }) => id !== editedId).flatMap(({ aliases }) => aliases));
}

export function describeAssignment(aliasIds: readonly string[], aliases: readonly AliasRecord[]): string {
  const [first] = aliasIds;
  if (first === undefined) return 'No alias assigned';
  if (aliasIds.length > 1) return `${aliasIds.length} aliases assigned`;
  return aliases.find(({ id }) => id === first)?.address ?? '1 alias assigned';
}

/** The line under the signature's name in the list. */
export function describeUse(
  { isDefault, aliases: aliasIds }: SignatureRecord,
  aliases: readonly AliasRecord[],
) {
  if (isDefault) return 'Default';
  return aliasIds.map((id) => aliases.find((alias) => alias.id === id)?.address ?? id).join(', ');
}
