import type { Person } from '@/mail/records';
import type { AttachmentSource } from '@/mail/routeParams';

export type EncryptionTypeLabel = 'Encrypt by password' | 'Vorlix encryption' | 'Standard encryption';

export interface ComposerRecipient extends Person {
  /** False marks what is no address, and what the user must correct. */
  valid: boolean;
  /** Nobody can write to him with "Vorlix encryption", as far as the last attempt has shown. */
  lacksKey?: boolean;
}

/** Its bytes are `content`, else what `source` names, else the file at `uri`. */
export interface ComposerAttachment {
  id: string;
  filename: string;
  /** Bytes. */
  size: number;
  /** Empty for files that came with a message. */
  uri: string;
  /** MIME type. */
  type: string;
  /** Base64. */
  content?: string;
  contentDisposition?: string;
  cid?: string;
  source?: AttachmentSource;
}

/** The chosen sender: the main address or an alias. */
export interface FromOption extends Person {
  id: string;
}

export interface PasswordEncryptionSettings {
  /** Empty while a reopened draft waits for its password: passwords are never stored. */
  password: string;
  hint?: string;
  /** ISO 8601, or empty. */
  expiration: string;
}

export interface EncryptionState {
  encryptionType: EncryptionTypeLabel;
  /** The proven account password. It lives here alone: in no store, log, route or draft. */
  v2vPassword: string | null;
  isSecureModeEnabled: boolean;
  passwordSettings: PasswordEncryptionSettings | null;
  /** The mode came with the message that is answered and may not be changed. */
  isLocked: boolean;
}

/** Everything that a letter consists of while it is written. */
export interface ComposerForm {
  selectedFrom: FromOption;
  to: ComposerRecipient[];
  cc: ComposerRecipient[];
  bcc: ComposerRecipient[];
  subject: string;
  /** The part that the user edits. */
  html: string;
  /** The quoted part of a reply, forward or reopened draft; joined to `html` only for saving and sending. */
  blockquoteHtml: string | null;
  /** It quotes user-to-user mail, which had to be unlocked for it. */
  isQuoteSealed?: boolean;
  attachments: ComposerAttachment[];
  encryption: EncryptionState;
}
