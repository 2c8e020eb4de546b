import type { WireEncryptionType } from '@/mail/composer/types';

export interface MailAddress {
  name: string;
  address: string;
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

export type MessageFilterWord = 'unread' | 'read' | 'starred' | 'attachments' | 'encrypted';

export type MessageFilter = 'all' | MessageFilterWord[];

/** Names one message in an update request. */
export interface MessageUpdateRef {
  thread: string;
  mailbox: string;
  uid: number;
}

export type MessageUpdateRequest = ({ messages: MessageUpdateRef[] } | { threads: string[] }) & {
  seen?: boolean;
  flagged?: boolean;
  /** The messages forget the drafts that answer them. */
  detachDraftReference?: true;
};

export interface MessageMoveRef {
  mailbox: string;
  uid: number;
  /** The folder that the message leaves. */
  sourceMailbox: string;
}

export type MessageMoveRequest = { destination: string } & (
  | { batch: MessageMoveRef[] }
  | { threads: string[] }
);

/** The state of a thread as a whole. */
export interface ThreadMeta {
  id: string;
  /** Every message is read. */
  seen: boolean;
  /** Some message is starred. */
  flagged: boolean;
}

export interface SelectedMessageRef {
  id: number;
  mailbox: string;
  thread: string;
  sourceMailbox: string;
}

/** What a caller keeps of a row that it removes before the service confirms it. */
export interface RemovedRowSnapshot {
  message: MessageRow;
  index: number;
}

export interface MessageState {
  data: MailboxMessagesPage;
  /** The folder whose list `data` holds; nobody shows `data` for another one. */
  dataMailboxId: string | null;
  isLoading: boolean;
  isValidating: boolean;
  isLoaded: boolean;
  search: string;
  /** What the user has chosen of a thread in the reader. The list's selection is its screen's own. */
  selected: SelectedMessageRef[];
  filter: MessageFilter;
  searchResults: MessageRow[];
  staleMailboxIds: string[];
}
