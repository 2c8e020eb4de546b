import type { Person } from '@/mail/records';
import type { AttachmentSource, Undecided } from '@/mail/routeParams';

export type EncryptionTypeLabel = 'Encrypt by password' | 'Vorlix encryption' | 'Standard encryption';

export interface ComposerRecipient extends Person {
  /** False if this is no address, and the user has to correct it. */
  valid: boolean;
  /** The last attempt to send found no key for this person, which "Vorlix encryption" needs. */
  lacksKey?: boolean;
}

/**
 * Its bytes are in `content`; if not, `source` says in which message they are; if not, they are in the file at `uri`.
 */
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
  /** The account's password, once it was checked. It is kept only here: in no store, log, route or draft. */
  v2vPassword: string | null;
  isSecureModeEnabled: boolean;
  passwordSettings: PasswordEncryptionSettings | null;
  /** The encryption is that of the answered message, and the user can't change it. */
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
  /** The quote is from user-to-user encrypted mail. */
  isQuoteSealed?: boolean;
  attachments: ComposerAttachment[];
  encryption: EncryptionState;
  undecided?: Undecided;
}
