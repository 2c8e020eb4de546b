import {
  collectOwnAddresses,
  formatRecipientsSummary,
  formatSenderSummary,
  getSenderName,
} from '@/mail/people/people';
import type { MessageRow, Person } from '@/mail/records';

/** Sender and recipients of a message. The user's addresses are needed only where the summaries are missing. */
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

/** The name on the row: the sender or, for mail that the user wrote, the recipients. */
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

/** The text shown in place of an encrypted message's preview. Null for a message that shows its own. */
export function getEncryptedPreview(
  encryptionType: MessageRow['encryptionType'] | null,
  isSentFolder: boolean,
): string | undefined {
  if (isSentFolder && encryptionType) {
    return SENT_PREVIEWS.get(encryptionType) ?? 'You have sent encrypted message';
  }
  return encryptionType === 'v2v' ? 'Vorlix Secured message' : undefined;
}
