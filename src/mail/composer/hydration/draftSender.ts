import type { AliasRecord } from '@/addresses/types';
import type { FromOption } from '@/mail/outbox/types';
import type { ComposerData } from '@/mail/routeParams';

interface Owner {
  id?: string;
  name?: string | null;
  address: string;
}

/** Who wrote the draft, if the address is still one of the account's; addresses may arrive after the draft. */
export function findDraftSender(
  { from }: ComposerData,
  owner: Owner | null | undefined,
  aliases: readonly AliasRecord[],
): FromOption | undefined {
  if (!from) return undefined;
  if (owner?.address === from.address) {
    const { id, name, address } = owner;
    return { id: id || address, name: name || address, address };
  }
  const alias = aliases.find(({ address }) => address === from.address);
  return alias && { id: alias.id, name: alias.name || alias.address, address: alias.address };
}
