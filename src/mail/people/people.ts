import type { MailAddress, Person } from '@/mail/records';

/** All addresses of the user, in lower case. */
export function collectOwnAddresses(
  userAddress: string | null | undefined,
  aliases: readonly { address?: string }[],
): ReadonlySet<string> {
  const addresses = [userAddress, ...aliases.map(({ address }) => address)];
  return new Set(addresses.flatMap((address) => (address ? [address.toLowerCase()] : [])));
}

/** A name made only of invisible characters would hide the sender. */
const SEEN_SIGN = /[^\s\p{Cc}\p{Cf}\u2800\u3164]/u;

/**
 * The sender's name. If the name is an address or has no visible characters, this returns the true address: the sender
 * could pretend to be someone else.
 */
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

/** A person without a name is called by the address. */
export const toPerson = (record: Partial<MailAddress> | null | undefined): Person => ({
  name: getSenderName(record ?? {}),
  address: record?.address ?? '',
});

export const toPeople = (records: readonly MailAddress[] | undefined): Person[] =>
  (records ?? []).map(toPerson);
