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
