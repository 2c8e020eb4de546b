import type { UserProfile } from '@/accounts/types';
import type { AliasRecord } from '@/addresses/types';
import type { FromOption } from '@/mail/outbox/types';

export const toOption = (id: string, name: string | null | undefined, address: string): FromOption => ({
  id: id || address,
  name: name || address,
  address,
});

/** The addresses that the user can send from, beginning with the main one. */
export function getFromOptions(
  profile: Pick<UserProfile, 'id' | 'name' | 'address'> | null,
  aliases: readonly Pick<AliasRecord, 'id' | 'name' | 'address'>[],
): FromOption[] {
  const main = profile ? [toOption(profile.id, profile.name, profile.address)] : [];
  const others = aliases.filter(({ address }) => address !== profile?.address);
  return [...main, ...others.map(({ id, name, address }) => toOption(id, name, address))];
}

/** Deactivated addresses: the service refuses to send from them. */
export const findDeactivated = (
  aliases: readonly Pick<AliasRecord, 'id' | 'active'>[],
): ReadonlySet<string> => new Set(aliases.filter(({ active }) => active === false).map(({ id }) => id));

/**
 * The name of a sender, or the address if several senders have the same name: the user must see which one is chosen.
 */
export function nameSender({ id, name, address }: FromOption, options: readonly FromOption[]): string {
  const isShared = options.some((other) => other.name === name && other.id !== id);
  return isShared ? address : name || address;
}
