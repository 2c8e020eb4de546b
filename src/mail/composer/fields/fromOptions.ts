import type { UserProfile } from '@/accounts/types';
import type { AliasRecord } from '@/addresses/types';
import type { FromOption } from '@/mail/outbox/types';

const toOption = (id: string, name: string | null | undefined, address: string): FromOption => ({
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

/** By the address where several share the name: nobody shall write from another one than they think. */
export function nameSender({ id, name, address }: FromOption, options: readonly FromOption[]): string {
  const isShared = options.some((other) => other.name === name && other.id !== id);
  return isShared ? address : name || address;
}

/** The alias at which the original arrived, if letters can leave from it. */
export function findReplyFromAlias(
  aliases: readonly AliasRecord[],
  addressId: string | undefined,
): FromOption | undefined {
  const alias = aliases.find(
    ({ id, active, main, addressType }) =>
      id === addressId && active && !main && addressType !== 'hidden-alias',
  );
  return alias && toOption(alias.id, alias.name, alias.address);
}
