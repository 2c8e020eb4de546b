import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageRow } from '@/mail/records';

/**
 * What callers know of a message: a row of a list or thread, or an open message. Ids are unique only inside a folder.
 */
export type KnownMessage = Pick<
  MessageRow,
  'mailbox' | 'id' | 'thread' | 'threadSize' | 'seen' | 'flagged' | 'draftIds'
>;

export type MessageName = Pick<KnownMessage, 'mailbox' | 'id'>;

/** A change that the screens show already and the service may not know yet. */
export interface PendingChange {
  /**
   * Sends it; further calls do nothing. False when the service refused some of it, which the screens then show as
   * before, and when it came too late.
   */
  send: () => Promise<boolean>;
  /** True if it failed because another device had moved or deleted the messages. They don't come back then. */
  isLate: () => boolean;
  /**
   * Shows the former state at once and has the service undo its part. False when the service refused: the messages are
   * gone again. A deletion can be undone only before it is sent.
   */
  undo: () => Promise<boolean>;
}

export interface MoveWish {
  to: MailboxRecord;
  /** Moves these messages alone. Left out, their whole threads move, as rows of lists do. */
  isAlone?: boolean;
  /** False: unread messages don't raise the counter of their new folder. */
  countsArrivals?: boolean;
}

/** The marks that an answer leaves on the message that it answers. */
export type AnswerMark = 'answered' | 'forwarded';
