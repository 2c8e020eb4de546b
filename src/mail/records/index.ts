/** Mail as the service names it, for every area that reads or writes it. */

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

/** A name and the address that it goes with. */
export interface Person {
  name: string;
  address: string;
}

export interface MailAddress extends Person {
  /** Sealed for this recipient, on user-to-user mail. */
  secret?: string;
}

export interface MessageAttachment {
  id: string;
  filename: string;
  /** Bytes. */
  size: number;
  contentType: string;
  disposition?: 'attachment' | 'inline';
  cid?: string;
  /** Base64, only on records that carry the file itself. */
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
  /** On thread records. */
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
  /** The id of the own address that it came to or left from. */
  address?: string;
  secret?: string;
  draftReferences?: { mailbox: string; id: number; action: string }[];
  draftReference?: { mailbox: string; id: number };
  reference?: DraftReference;
  /** The body is the opened content of encrypted mail: it stays in memory. */
  isEncryptedContent?: boolean;
}

/** A stored draft. */
export interface SavedDraftRef {
  id: string;
  mailbox: string;
}
