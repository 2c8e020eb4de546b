import type { DraftReferenceAction, Person, WireEncryptionType } from './records';

/** How every screen opens the reader. Carries no secret of the account. */
export interface ReaderRouteParams {
  emailId: string;
  mailboxId: string;
  threadId?: string;
  /** The opener knows that the thread holds more than one message. */
  isThread?: boolean;
  /** The sender's password, just proved right by the opener. */
  passwordEncryption?: { password: string; key?: string };
  /** The account password was just proved and handed to the accounts area. */
  v2vUnlocked?: boolean;
}

export type ComposerMode = 'new' | 'reply' | 'replyAll' | 'forward' | 'draft';

/** The message that an attachment's bytes can be read from. */
export interface AttachmentSource {
  mailboxId: string;
  messageId: string;
}

/** A file that another application handed over. */
export interface SharedFile {
  uri: string;
  fileName: string;
  size?: number;
}

/** An attachment that the opened message brings along. Without `content`, its bytes are read when needed. */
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
  /** The file that the user picked, on a message that was taken back. */
  uri?: string;
}

/** An attachment of a stored draft. */
export interface DraftAttachmentItem extends ComposerDataAttachment {
  mimeType: string;
  source: AttachmentSource;
}

/** What the opening screen already knows. */
export interface ComposerData {
  to?: Person[];
  cc?: Person[];
  bcc?: Person[];
  subject?: string;
  /** Reply and forward: the HTML of the original. Draft: its whole HTML. */
  body?: string;
  /** Makes the screen a reply. */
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
  /** The own address at which the original arrived. */
  replyFromAddressId?: string;
  replaceDraftId?: string;
  attachments?: ComposerDataAttachment[];
  /** On a letter that comes back from its way: the quoted part, or null. `body` is then the main part alone. */
  blockquoteHtml?: string | null;
  /** That part was opened from a sealed message. */
  isQuoteSealed?: boolean;
}

/** The data of a stored draft. */
export interface DraftComposerData extends ComposerData {
  attachments: DraftAttachmentItem[];
}

/** How every screen opens the composer. */
export interface ComposerRouteParams {
  mode?: ComposerMode;
  /** A letter that the outbox knows. */
  letterId?: string;
  data?: ComposerData;
  sharedFiles?: SharedFile[];
}
