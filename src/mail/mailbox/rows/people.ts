/*
 * Shortens senders and recipients to the text on a row, with "me" for the user. Build the address
 * set with `collectOwnAddresses`: lookups use lower case, so an entry in capitals would never
 * match.
 */
import type { MailAddress } from '@/mail/lists/types';

type Person = Partial<Pick<MailAddress, 'name' | 'address'>>;

/** Every address that means the user, in lower case. */
export function collectOwnAddresses(
  userAddress: string | null | undefined,
  aliases: readonly { address?: string }[],
): ReadonlySet<string> {
  const addresses = [userAddress, ...aliases.map(({ address }) => address)];
  // Missing and empty addresses are dropped.
  return new Set(addresses.flatMap((address) => (address ? [address.toLowerCase()] : [])));
}

export function formatSenderSummary(
  sender: Person | null | undefined,
  ownAddresses: ReadonlySet<string>,
): string {
  // Checked before the name, so the user's own display name never appears.
  if (sender?.address && ownAddresses.has(sender.address.toLowerCase())) return 'me';
  return sender?.name || sender?.address || '';
}

export function formatRecipientsSummary(
  recipients: readonly Person[],
  ownAddresses: ReadonlySet<string>,
): string {
  return recipients.map((recipient) => formatSenderSummary(recipient, ownAddresses)).join(', ');
}
