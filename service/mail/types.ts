import type { MailFile } from './files';

export interface Person {
  name: string;
  address: string;
  /** The message secret, encrypted for this address. */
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

/** A letter on its way: the content that is the same in every folder that gets a copy. */
export interface Letter {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  /** May contain "cid:" addresses and `CONTENT_BASE`. Both are replaced when the message is read. */
  html: string[];
  text: string;
  date: string;
  msgid: string;
  replyTo: Person[];
  files: MailFile[];
  encryptionType?: 'v2v' | 'password' | 'file';
  /** In a draft: the settings that the writer has chosen so far. */
  encryptedContent?: Partial<EncryptedContent>;
  templateType?: string;
  templateData?: TemplateData;
}

/** A copy of a letter in a user's folder. */
export interface Message extends Letter {
  id: number;
  folder: string;
  thread: string;
  /** Time of storing, in milliseconds. Lists are sorted by it. */
  storedAt: number;
  seen: boolean;
  flagged: boolean;
  answered: boolean;
  forwarded: boolean;
  isDraft: boolean;
  /** The id of the user's address that received or sent it. */
  addressId: string;
  secret?: string;
  draftReferences: { mailbox: string; id: number; action: ReferenceAction }[];
  reference?: Reference;
}

export interface Folder {
  id: string;
  name: string;
}

/** Placeholder in seeded HTML. It is replaced by the content host's address as the client reaches it. */
export const CONTENT_BASE = '{{content}}';
