import type { MailAddress, Person } from '@/mail/records';

/** Every address that means the user, in lower case. */
export function collectOwnAddresses(
  userAddress: string | null | undefined,
  aliases: readonly { address?: string }[],
): ReadonlySet<string> {
  const addresses = [userAddress, ...aliases.map(({ address }) => address)];
  return new Set(addresses.flatMap((address) => (address ? [address.toLowerCase()] : [])));
}

/** Some signs show nothing: a name of them alone would hide who wrote. */
const SEEN_SIGN = /[^\s\p{Cc}\p{Cf}\u2800\u3164]/u;

/** A name that is somebody else's address would pass for the sender's own, which stands there when there is no name. */
export function getSenderName({ name = '', address = '' }: Partial<Person>): string {
  const isAddress = name.includes('@') && !/\s/.test(name.trim());
  return isAddress || !SEEN_SIGN.test(name) ? address || name : name;
}

export function formatSenderSummary(
  sender: Partial<Person> | null | undefined,
  ownAddresses: ReadonlySet<string>,
): string {
  if (sender?.address && ownAddresses.has(sender.address.toLowerCase())) return 'me';
  return getSenderName(sender ?? {});
}

export function formatRecipientsSummary(
  recipients: readonly Partial<Person>[],
  ownAddresses: ReadonlySet<string>,
): string {
  return recipients.map((recipient) => formatSenderSummary(recipient, ownAddresses)).join(', ');
}

/** Who has no name of his own is called by the address. */
export const toPerson = (record: Partial<MailAddress> | null | undefined): Person => ({
  name: getSenderName(record ?? {}),
  address: record?.address ?? '',
});

export const toPeople = (records: readonly MailAddress[] | undefined): Person[] =>
  (records ?? []).map(toPerson);
