export type ComposerMode = 'new' | 'reply' | 'replyAll' | 'forward' | 'draft';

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

/** One attachment on the wire: base64 without a data-URL head. */
export interface AttachmentPayload {
  filename: string;
  contentType: string;
  content: string;
  contentDisposition: string;
  size: number;
  cid?: string;
}

export interface ComposerRecipient {
  email: string;
  name: string;
}

/** A file that another application handed over. */
export interface SharedFile {
  uri: string;
  fileName: string;
}

/** An attachment of a stored draft; its bytes come from the service when needed. */
export interface DraftAttachmentItem {
  id: string;
  name: string;
  size: number;
  mimeType: string;
  contentDisposition?: string;
  cid?: string;
  source: { mailboxId: string; messageId: string };
}

export interface ForwardedAttachment {
  id: string;
  name: string;
  size: number;
  mimeType: string;
  /** Base64. */
  content: string;
}

export interface ComposerData {
  to?: ComposerRecipient[];
  cc?: ComposerRecipient[];
  bcc?: ComposerRecipient[];
  subject?: string;
  body?: string;
  originalHtml?: string;
  originalFrom?: ComposerRecipient;
  originalTo?: ComposerRecipient[];
  originalSubject?: string;
  originalDate?: string;
  originalEncryptionType?: WireEncryptionType | null;
  forceV2V?: boolean;
  from?: ComposerRecipient;
  hint?: string;
  expiration?: string;
  replyToId?: string;
  mailboxId?: string;
  referenceMailboxId?: string;
  referenceAction?: DraftReferenceAction;
  referenceMsgid?: string;
  threadId?: string;
  replyFromAddressId?: string;
  replaceDraftId?: string;
  attachments?: (DraftAttachmentItem | ForwardedAttachment)[];
}

/** How every screen opens the composer. */
export interface ComposerRouteParams {
  mode?: ComposerMode;
  data?: ComposerData;
  sharedFiles?: SharedFile[];
}

export interface WireRecipient {
  address: string;
  name: string;
  /** The message's key sealed for this recipient, on user-to-user mail. */
  secret?: string;
}

interface WireRecipients {
  from: WireRecipient;
  /** Absent when there is none. */
  to?: WireRecipient[];
  cc: WireRecipient[];
  bcc: WireRecipient[];
  subject: string;
  reference?: DraftReference;
}

/** The body of a draft save. Drafts are stored unencrypted, with the mode that was chosen for them. */
export interface DraftPayload extends WireRecipients {
  html: string;
  attachments: AttachmentPayload[];
  encryptionType: WireEncryptionType | null;
  expiredAt?: string;
  hint?: string;
  /** The stored draft that this one replaces. */
  replaceDraftId?: number;
}

/** The body of a standard or user-to-user message. */
export interface SendPayload extends WireRecipients {
  html: string;
  /** The encrypted body of user-to-user mail. */
  text?: string;
  encrypted?: true;
  encryptionType?: 'v2v';
  attachments: AttachmentPayload[];
  /** The stored draft that the message was written in. */
  draftId?: number;
}

/** The body of a message that its recipients open with a password. */
export interface PasswordSendPayload extends WireRecipients {
  html: string[];
  /** The encrypted body. */
  text: string;
  hint: string;
  expiredAt: string;
  date: string;
  attachments: [];
  draftId?: number;
}

export interface ContactSuggestion {
  name: string;
  address: string;
}

export interface ComposerState {
  suggestions: ContactSuggestion[];
}
