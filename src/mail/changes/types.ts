import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageRow } from '@/mail/records';

/**
 * A message as whoever changes it knows it: a list's row, a message of a thread or an open message. Ids mean something
 * only inside their folder.
 */
export type KnownMessage = Pick<
  MessageRow,
  'mailbox' | 'id' | 'thread' | 'threadSize' | 'seen' | 'flagged' | 'draftIds'
>;

export type MessageName = Pick<KnownMessage, 'mailbox' | 'id'>;

/** A change that everyone sees already, and of which the service may not have heard yet. */
export interface PendingChange {
  /** Sends it, once however often it is called. False when the service refused any of it; that much is back by then. */
  send: () => Promise<boolean>;
  /**
   * Everything is back at once, and what the service has done is undone there as well. False when the service would not:
   * then it is gone again. A deletion can be taken back only before it is sent.
   */
  undo: () => Promise<boolean>;
}

export interface MoveWish {
  to: MailboxRecord;
  /** Moves these messages alone. Otherwise their whole conversations go along, as they do for a list's rows. */
  isAlone?: boolean;
  /** Whether unread mail raises the counter of the folder that it goes to; it does unless this is false. */
  countsArrivals?: boolean;
}

/** The marks that an answer leaves on the message that it answers. */
export type AnswerMark = 'answered' | 'forwarded';
