import type { MailFile } from './files';

export interface Person {
  name: string;
  address: string;
  /** The message secret, sealed for this address. */
  secret?: string;
}

export type ReferenceAction = 'reply' | 'replyAll' | 'forward';

export interface Reference {
  mailbox: string;
  id: number;
  action: ReferenceAction;
  msgid?: string;
  thread?: string;
}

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

export interface EncryptedContent {
  key: string;
  hint: string;
  expiredAt: string;
}

/** What a message is, wherever it lies. */
export interface Letter {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  /** May hold "cid:" sources and `CONTENT_BASE`; both are filled in when the message is read. */
  html: string[];
  text: string;
  date: string;
  msgid: string;
  replyTo: Person[];
  files: MailFile[];
  encryptionType?: 'v2v' | 'password' | 'file';
  /** Drafts hold what their writer has chosen so far. */
  encryptedContent?: Partial<EncryptedContent>;
  templateType?: string;
  templateData?: TemplateData;
}

/** One copy of a letter in somebody's folder. */
export interface Message extends Letter {
  id: number;
  folder: string;
  thread: string;
  /** When it was stored, in milliseconds; lists are ordered by it. */
  storedAt: number;
  seen: boolean;
  flagged: boolean;
  answered: boolean;
  forwarded: boolean;
  isDraft: boolean;
  /** The own address it came to or left from. */
  addressId: string;
  secret?: string;
  draftReferences: { mailbox: string; id: number; action: ReferenceAction }[];
  reference?: Reference;
}

export interface Folder {
  id: string;
  name: string;
}

/** Stands in seeded html for the address of the content host as the reader reached it. */
export const CONTENT_BASE = '{{content}}';
