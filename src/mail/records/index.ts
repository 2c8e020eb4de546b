/** The service's mail records, for every area that reads or writes mail. */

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

export interface Person {
  name: string;
  address: string;
}

export interface MailAddress extends Person {
  /** On user-to-user mail: the message's key, sealed for this recipient. */
  secret?: string;
}

export interface MessageAttachment {
  id: string;
  filename: string;
  /** In bytes. */
  size: number;
  contentType: string;
  disposition?: 'attachment' | 'inline';
  cid?: string;
  /** Base64. Only records that carry the file itself have it. */
  content?: string;
}

export interface EncryptedContentRef {
  key?: string;
  hint?: string;
  expiredAt?: string;
}

/** The values that a system message carries for its template. */
export interface TemplateData {
  url?: string;
  city?: string;
  country?: string;
  loginAt?: string;
  device?: string;
  name?: string;
  organization?: string;
  domain?: string;
}

/** The service's message record in lists, search results, threads and the "message.created" event. */
export interface MessageRow {
  /** Unique only inside its folder; request bodies call it uid. */
  id: number;
  mailbox: string;
  thread?: string;
  threadSize?: number;
  /** When the service stored it; lists are ordered by it, newest first. */
  idate: string;
  date: string;
  from: MailAddress;
  to?: MailAddress[];
  cc?: MailAddress[];
  bcc?: MailAddress[];
  subject: string;
  intro: string;
  seen?: boolean;
  flagged?: boolean;
  answered?: boolean;
  forwarded?: boolean;
  encrypted?: boolean;
  encryptionType?: WireEncryptionType | 'file';
  encryptedContent?: EncryptedContentRef;
  attachments?: MessageAttachment[];
  isDraft?: boolean;
  /** On rows of Drafts: every draft that the row stands for. */
  draftIds?: number[];
  templateType?: string;
  templateData?: TemplateData;
  /** Only records of threads have it. */
  hasAttachments?: boolean;
}

export interface MailboxMessagesPage {
  success?: boolean;
  /** Matching messages over all pages. */
  total: number;
  results: MessageRow[];
  nextCursor?: string;
  prevCursor?: string;
}

export interface FullMessage extends MessageRow {
  html?: string[] | string;
  text?: string;
  msgid?: string;
  replyTo?: MailAddress[];
  /** The id of the user's address that received or sent it. */
  address?: string;
  secret?: string;
  draftReferences?: { mailbox: string; id: number; action: string }[];
  draftReference?: { mailbox: string; id: number };
  reference?: DraftReference;
  /** The body is decrypted mail: it may only be kept in memory, never stored on the device. */
  isEncryptedContent?: boolean;
}

/** A stored draft. */
export interface SavedDraftRef {
  id: string;
  mailbox: string;
}
