export type ComposerMode = 'new' | 'reply' | 'replyAll' | 'forward' | 'draft';

export type EncryptionTypeLabel = 'Encrypt by password' | 'Vorlix encryption' | 'Standard encryption';

export type WireEncryptionType = 'v2v' | 'password';

export type DraftReferenceAction = 'reply' | 'replyAll' | 'forward';

/** The message that a draft or a sent message answers or forwards. */
export interface DraftReference {
  mailbox: string;
  id: number;
  action: DraftReferenceAction;
  msgid?: string;
  thread?: string;
}

/** The message that an attachment's bytes can be read from. */
export interface AttachmentSource {
  mailboxId: string;
  messageId: string;
}

export interface ComposerRecipient {
  address: string;
  name: string;
  /** False marks somebody whom the user must correct. */
  valid: boolean;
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
export interface FromOption {
  id: string;
  name: string;
  address: string;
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
  attachments: ComposerAttachment[];
  encryption: EncryptionState;
}

/** A stored draft. */
export interface SavedDraftRef {
  id: string;
  mailbox: string;
}

/** A file that another application handed over. */
export interface SharedFile {
  uri: string;
  fileName: string;
}

/** A person as the opening screen names them. */
export interface ComposerDataRecipient {
  email: string;
  name: string;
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
  to?: ComposerDataRecipient[];
  cc?: ComposerDataRecipient[];
  bcc?: ComposerDataRecipient[];
  subject?: string;
  /** Reply and forward: the HTML of the original. Draft: its whole HTML. */
  body?: string;
  /** Makes the screen a reply. */
  originalHtml?: string;
  originalFrom?: ComposerDataRecipient;
  originalTo?: ComposerDataRecipient[];
  originalSubject?: string;
  originalDate?: string;
  originalEncryptionType?: WireEncryptionType | null;
  forceV2V?: boolean;
  from?: ComposerDataRecipient;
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
  /** What is opened isn't what lies in Drafts, so it is saved without waiting for a change. */
  isUnsaved?: boolean;
}

/** The data of a stored draft. */
export interface DraftComposerData extends ComposerData {
  attachments: DraftAttachmentItem[];
}

/** How every screen opens the composer. */
export interface ComposerRouteParams {
  mode?: ComposerMode;
  data?: ComposerData;
  sharedFiles?: SharedFile[];
}

export interface ContactSuggestion {
  name: string;
  address: string;
}

export interface ComposerState {
  suggestions: ContactSuggestion[];
}
