import type { MailAddress } from '@/mail/lists/types';

type Person = Partial<Pick<MailAddress, 'name' | 'address'>>;

/** Every address that means the user, in lower case. */
export function collectOwnAddresses(
  userAddress: string | null | undefined,
  aliases: readonly { address?: string }[],
): ReadonlySet<string> {
  const addresses = [userAddress, ...aliases.map(({ address }) => address)];
  return new Set(addresses.flatMap((address) => (address ? [address.toLowerCase()] : [])));
}

/** A name that is somebody else's address would pass for the sender's own, which stands there when there is no name. */
export function getSenderName({ name = '', address = '' }: Person): string {
  const isAddress = name.includes('@') && !/\s/.test(name.trim());
  return isAddress ? address || name : name || address;
}

export function formatSenderSummary(
  sender: Person | null | undefined,
  ownAddresses: ReadonlySet<string>,
): string {
  if (sender?.address && ownAddresses.has(sender.address.toLowerCase())) return 'me';
  return getSenderName(sender ?? {});
}

export function formatRecipientsSummary(
  recipients: readonly Person[],
  ownAddresses: ReadonlySet<string>,
): string {
  return recipients.map((recipient) => formatSenderSummary(recipient, ownAddresses)).join(', ');
}
