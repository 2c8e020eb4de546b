import type { DraftReference, WireEncryptionType } from '@/mail/composer/types';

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
  selected: SelectedMessageRef[];
  filter: MessageFilter;
  searchResults: MessageRow[];
  staleMailboxIds: string[];
}

export type FolderType = 'inbox' | 'sent' | 'drafts' | 'trash' | 'junk' | 'custom';

/** A folder. Its type is derived from path or name each time, never stored. */
export interface MailboxRecord {
  id: string;
  name: string;
  path: string;
  total: number;
  unseen: number;
}

export interface MailboxState {
  data: MailboxRecord[];
  isLoading: boolean;
  selected: MailboxRecord | null;
  isValidating: boolean;
}

export type AddressType = 'regular-alias' | 'short-alias' | 'hidden-alias';

export interface AliasRecord {
  id: string;
  address: string;
  name: string;
  note: string | null;
  main: boolean;
  active: boolean;
  addressType: AddressType;
  derivePath: number;
  subscription: null;
}

export interface AliasState {
  /** The whole address list, hide-my-email addresses included. */
  data: AliasRecord[];
  hideMyMail: AliasRecord[];
  isLoading: boolean;
  selected: AliasRecord | null;
  isValidating: boolean;
  defaultAliasesCount: number;
  maxAliasesCount: number;
  currentHmmCount: number;
  /** null: as many as the user likes. */
  maxHmmCount: number | null;
}

export interface BlockedSenderRecord {
  id: string;
  address: string;
  name: string | null;
  created: string;
}

export interface BlacklistState {
  data: BlockedSenderRecord[];
  count: number;
}

export interface SessionRecord {
  id: string;
  isCurrent: boolean;
  lastActivity: string;
  location: { city?: string; capital?: string; country?: string } | null;
  userAgent: string;
  parsedDevice: unknown;
  mobileInfo: {
    app?: string;
    appVersion?: string;
    device?: string;
    platform?: string;
    osVersion?: string;
  } | null;
}

export interface AutoreplySetting {
  success?: boolean;
  user?: string;
  enabled: boolean;
  subject: string;
  text: string;
  html: string;
  message?: string;
  start: string | null;
  startDate?: string | null;
  end: string | null;
  endDate?: string | null;
  addresses: string[];
}

export interface SettingsState {
  sessions: SessionRecord[];
  autoreply: AutoreplySetting | null;
}

export interface SignatureRecord {
  id: string;
  name: string;
  content: string;
  aliases: string[];
  isDefault: boolean;
  appendVorlixSignature: boolean;
  created: string;
  updated: string;
}

export interface SignatureState {
  data: SignatureRecord[];
}

export interface ContactSuggestion {
  name: string;
  address: string;
}

export interface ComposerState {
  suggestions: ContactSuggestion[];
}

export interface UpdatePrompt {
  isOpen: boolean;
  type: 'required' | 'recommended' | null;
  latestVersion: string | null;
}

export interface UiState {
  modals: { update: UpdatePrompt };
  hapticsEnabled: boolean;
  openBottomSheets: number;
}
