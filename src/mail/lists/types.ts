import type { MailboxMessagesPage, MessageRow } from '@/mail/records';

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
  /** Removes the links from the messages to the drafts that answer them. */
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

/** Deletes what the threads have in this folder. */
export interface ThreadDeleteRequest {
  mailbox: string;
  threads: string[];
}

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

/** A removed row and its place, to put it back after a refusal. */
export interface RemovedRowSnapshot {
  message: MessageRow;
  index: number;
}

export interface MessageState {
  data: MailboxMessagesPage;
  /** The folder whose list is in `data`. */
  dataMailboxId: string | null;
  isLoading: boolean;
  isValidating: boolean;
  isLoaded: boolean;
  search: string;
  /** Messages selected in the reader's thread. The mailbox keeps its own selection. */
  selected: SelectedMessageRef[];
  filter: MessageFilter;
  searchResults: MessageRow[];
  staleMailboxIds: string[];
}
