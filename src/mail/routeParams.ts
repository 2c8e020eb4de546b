import type { DraftReferenceAction, Person, WireEncryptionType } from '@/mail/records';

/** How every screen opens the reader. Carries no secret of the account. */
export interface ReaderRouteParams {
  emailId: string;
  mailboxId: string;
  threadId?: string;
  /** The opener knows that the thread holds more than one message. */
  isThread?: boolean;
  /** The sender's password, which the list has just checked. */
  passwordEncryption?: { password: string; key?: string };
  /** The user has just entered the account password, which is now in `accounts`. */
  v2vUnlocked?: boolean;
}

export type ComposerMode = 'new' | 'reply' | 'replyAll' | 'forward' | 'draft';

/** The message from which an attachment's bytes can be read. */
export interface AttachmentSource {
  mailboxId: string;
  messageId: string;
}

/** A file that another application has shared. */
export interface SharedFile {
  uri: string;
  fileName: string;
  size?: number;
}

/** An attachment of the letter that the composer opens. Without `content`, its bytes are read when they are needed. */
export interface ComposerDataAttachment {
  id: string;
  name: string;
  size: number;
  mimeType?: string;
  /** Base64. */
  content?: string;
  contentDisposition?: string;
  cid?: string;
  source?: AttachmentSource;
  /** The place of a file that the user has picked, in a letter that was taken back. */
  uri?: string;
}

/** An attachment of a stored draft. */
export interface DraftAttachmentItem extends ComposerDataAttachment {
  mimeType: string;
  source: AttachmentSource;
}

/** The answered message. Its answer should leave from the address that it came to. */
export interface AnsweredMessage {
  mailbox: string;
  id: number;
  /** The id of that address. Missing until the message has been read. */
  addressId?: string;
}

/**
 * What a letter can't know before the user's addresses are known. It stays with the letter when that is closed, so that
 * an interim sender isn't taken for the user's choice.
 */
export interface Undecided {
  /** The address that the draft was written from. */
  from?: Person;
  answered?: AnsweredMessage;
  /** The people whom an answer to all began with. The user's own addresses among them are left out. */
  recipients?: readonly string[];
}

/** What the composer needs for its first content. */
export interface ComposerData {
  to?: Person[];
  cc?: Person[];
  bcc?: Person[];
  subject?: string;
  /** For a reply or forwarded message the HTML of the original, for a draft its whole HTML. */
  body?: string;
  /** The HTML of the answered message, which the writing assistant reads. */
  originalHtml?: string;
  originalFrom?: Person;
  originalTo?: Person[];
  originalSubject?: string;
  originalDate?: string;
  originalEncryptionType?: WireEncryptionType | null;
  forceV2V?: boolean;
  from?: Person;
  hint?: string;
  expiration?: string;
  replyToId?: string;
  /** The folder of the original, or of the reopened draft. */
  mailboxId?: string;
  referenceMailboxId?: string;
  referenceAction?: DraftReferenceAction;
  referenceMsgid?: string;
  threadId?: string;
  /** The user's address that received the original. */
  replyFromAddressId?: string;
  replaceDraftId?: string;
  attachments?: ComposerDataAttachment[];
  /** For a letter of the outbox: its quote, or null. `body` is then only the part that the user edits. */
  blockquoteHtml?: string | null;
  /** The quote is from encrypted mail. */
  isQuoteSealed?: boolean;
  /** For a letter that this device has written: all that is still undecided. */
  undecided?: Undecided;
}

/** The data of a stored draft. */
export interface DraftComposerData extends ComposerData {
  attachments: DraftAttachmentItem[];
}

/** How every screen opens the composer. */
export interface ComposerRouteParams {
  mode?: ComposerMode;
  /** The id of a letter that the outbox already has. */
  letterId?: string;
  data?: ComposerData;
  sharedFiles?: SharedFile[];
}
