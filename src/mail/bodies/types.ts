import type { DraftReference } from '@/mail/composer/types';
import type { MailAddress, MessageRow } from '@/mail/lists/types';

export interface FullMessage extends MessageRow {
  html?: string[] | string;
  text?: string;
  msgid?: string;
  replyTo?: MailAddress[];
  /** The id of the own address that it came to or left from. */
  address?: string;
  secret?: string;
  draftReferences?: { mailbox: string; id: number; action: string }[];
  draftReference?: { mailbox: string; id: number };
  reference?: DraftReference;
  /** The body is the opened content of encrypted mail: it stays in memory. */
  isEncryptedContent?: boolean;
}
