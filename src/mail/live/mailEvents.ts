/*
 * Turns the untyped payload of a mail event into a typed value before its handler in
 * mailHandlers.ts runs; when a reader returns undefined, the handler is skipped and everything is
 * refreshed instead.
 */
import type { MessageUpdates } from '@/mail/changes/received';
import type { MovedMessageRef } from '@/mail/lists/messageSlice';
import type { MessageUpdateRef } from '@/mail/lists/types';
import { allOf, flag, number, record, text } from '@/mail/records/readers';

/** Readers for the socket's events. An event of which one part can't be read is refused as a whole. */

const moved = record<MovedMessageRef>({ sourceMailbox: text, sourceUid: number, destMailbox: text }, [
  'sourceMailbox',
  'sourceUid',
  'destMailbox',
]);
export const readMoves = record<{ messages: MovedMessageRef[] }>({ messages: allOf(moved) }, ['messages']);

export const readDeletion = record<{ mailbox: string; uid: number }>({ mailbox: text, uid: number }, [
  'mailbox',
  'uid',
]);

/**
 * The thread isn't among the listed keys, so updateMessages checks for it before it asks about
 * other stars.
 */
const changed = record<MessageUpdateRef>({ thread: text, mailbox: text, uid: number }, ['mailbox', 'uid']);
/**
 * An absent flag differs from false: { flagged: false } can start the search for another star, {
 * seen: true } can't.
 */
export const readUpdate = record<{ messages: MessageUpdateRef[]; updates: MessageUpdates }>(
  {
    messages: allOf(changed),
    updates: record<MessageUpdates>({ seen: flag, flagged: flag, answered: flag, forwarded: flag }),
  },
  ['messages', 'updates'],
);

export const readThreadDeletion = record<{ threads: string[] }>({ threads: allOf(text) }, ['threads']);

/**
 * A false value marks the thread as unread.
 */
export const readThreadSeen = record<{ threadId: string; value: boolean }>({ threadId: text, value: flag }, [
  'threadId',
  'value',
]);
