import {
  collectOwnAddresses,
  formatRecipientsSummary,
  formatSenderSummary,
  getSenderName,
} from '@/mail/people/people';
import type { MessageRow, Person } from '@/mail/records';

/** Whom a message is from and to, and who the user is unless the summaries are there already. */
export interface RowPeople {
  sender: Person;
  recipients?: Person[];
  ccRecipients?: Person[];
  bccRecipients?: Person[];
  aliases?: readonly { address?: string }[];
  userAddress?: string;
  recipientsSummary?: string;
  senderSummary?: string;
  isSentFolder?: boolean;
  isDraftsFolder?: boolean;
}

/** Whom the row is about: the sender, or those whom the user wrote to. */
export function getRowSummary(row: RowPeople): string {
  const { sender, isSentFolder, isDraftsFolder } = row;
  if (!isSentFolder && !isDraftsFolder) return getSenderName(sender);
  const { recipients, sender: writer } = getOwnSummaries(row);
  if (!recipients) return writer;
  return isSentFolder ? `To: ${recipients}` : recipients;
}

function getOwnSummaries(row: RowPeople): { recipients: string; sender: string } {
  const { recipientsSummary, senderSummary, sender } = row;
  if (recipientsSummary !== undefined && senderSummary !== undefined) {
    return { recipients: recipientsSummary, sender: senderSummary };
  }
  const own = collectOwnAddresses(row.userAddress, row.aliases ?? []);
  const people = [row.recipients, row.ccRecipients, row.bccRecipients].flatMap((list) => list ?? []);
  return {
    recipients: formatRecipientsSummary(people, own),
    sender: formatSenderSummary(sender, own),
  };
}

const SENT_PREVIEWS = new Map<string, string>([
  ['v2v', 'You have sent Vorlix Secured message'],
  ['file', 'You have sent encrypted file'],
]);

/** What an encrypted message says in the place of its text, or nothing for one that shows its own. */
export function getEncryptedPreview(
  encryptionType: MessageRow['encryptionType'] | null,
  isSentFolder: boolean,
): string | undefined {
  if (isSentFolder && encryptionType) {
    return SENT_PREVIEWS.get(encryptionType) ?? 'You have sent encrypted message';
  }
  return encryptionType === 'v2v' ? 'Vorlix Secured message' : undefined;
}
