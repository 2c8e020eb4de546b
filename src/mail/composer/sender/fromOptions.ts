import type { UserProfile } from '@/accounts/types';
import type { AliasRecord } from '@/addresses/types';
import type { FromOption } from '@/mail/outbox/types';

export const toOption = (id: string, name: string | null | undefined, address: string): FromOption => ({
  id: id || address,
  name: name || address,
  address,
});

/** The main address, then every other one of the account. */
export function getFromOptions(
  profile: Pick<UserProfile, 'id' | 'name' | 'address'> | null,
  aliases: readonly Pick<AliasRecord, 'id' | 'name' | 'address'>[],
): FromOption[] {
  const main = profile ? [toOption(profile.id, profile.name, profile.address)] : [];
  const others = aliases.filter(({ address }) => address !== profile?.address);
  return [...main, ...others.map(({ id, name, address }) => toOption(id, name, address))];
}

/** Mail can't leave from them: the service refuses it. */
export const findDeactivated = (
  aliases: readonly Pick<AliasRecord, 'id' | 'active'>[],
): ReadonlySet<string> => new Set(aliases.filter(({ active }) => active === false).map(({ id }) => id));

/** By the address where several share the name: nobody shall write from another one than they think. */
export function nameSender({ id, name, address }: FromOption, options: readonly FromOption[]): string {
  const isShared = options.some((other) => other.name === name && other.id !== id);
  return isShared ? address : name || address;
}
