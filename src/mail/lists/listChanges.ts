import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import { isSameMessage, isSameThread, passesFilter } from './messageList';
import type { MessageFilter, MessageFilterWord, RemovedRowSnapshot } from './types';

/** Pure changes of one list, on screen or cached. A list or row that doesn't change comes back as the same object. */

type Test<T> = (item: T) => boolean;

export function dropRows(page: MailboxMessagesPage, isDropped: Test<MessageRow>): MailboxMessagesPage {
  if (!page.results.some(isDropped)) return page;
  const results = page.results.filter((row) => !isDropped(row));
  const dropped = page.results.length - results.length;
  return { ...page, total: Math.max(0, page.total - dropped), results };
}

export function replaceRows(
  page: MailboxMessagesPage,
  replace: (row: MessageRow) => MessageRow,
): MailboxMessagesPage {
  const results = page.results.map(replace);
  return results.every((row, index) => row === page.results[index]) ? page : { ...page, results };
}

/** The message with its new values. It stays the same object when it has them already. */
export function withUpdates<Message extends MessageRow>(
  message: Message,
  updates: Partial<MessageRow>,
): Message {
  const fields = Object.keys(updates) as (keyof MessageRow)[];
  return fields.every((field) => message[field] === updates[field]) ? message : { ...message, ...updates };
}

/**
 * Gives the rows their new values and drops those that no longer pass the list's filter. A thread stays until the list is
 * read again: another of its messages may stand for it.
 */
export function updateRows(
  page: MailboxMessagesPage,
  isConcerned: Test<MessageRow>,
  updates: Partial<MessageRow>,
  filter: MessageFilter,
): MailboxMessagesPage {
  if (!page.results.some(isConcerned)) return page;
  const refused = new Set<MessageRow>();
  const updated = replaceRows(page, (row) => {
    if (!isConcerned(row)) return row;
    const next = withUpdates(row, updates);
    if (!passesFilter(next, filter) && !mayBeReplaced(next, updates, filter)) refused.add(next);
    return next;
  });
  return refused.size === 0 ? updated : dropRows(updated, (row) => refused.has(row));
}

/** Puts the message first, in place of its former version or of the row of its thread. */
export function addMessage(
  page: MailboxMessagesPage,
  message: MessageRow,
  filter: MessageFilter,
): MailboxMessagesPage {
  const { total, results } = page;
  if (results[0] === message || !passesFilter(message, filter)) return page;
  let replaced = results.findIndex((row) => isSameMessage(row, message));
  if (replaced === -1) replaced = results.findIndex((row) => isSameThread(row, message));
  const next = [message, ...results];
  if (replaced !== -1) next.splice(replaced + 1, 1);
  const grown = Number.isFinite(total) ? total + 1 : next.length;
  return { ...page, total: replaced === -1 ? grown : total, results: next };
}

/** The row's former place. When the list has changed since, the place that its date gives it. */
function findPlace(results: readonly MessageRow[], { message, index }: RemovedRowSnapshot): number {
  const instant = Date.parse(message.idate);
  const place = Math.min(Math.max(0, index), results.length);
  const [above, below] = [results[place - 1], results[place]].map((row) => Date.parse(row?.idate ?? ''));
  if (!(above! < instant) && !(below! > instant)) return place;
  const earlier = results.findIndex((row) => Date.parse(row.idate) < instant);
  return earlier === -1 ? results.length : earlier;
}

/** Puts removed rows back, except those that an event or a refresh brought back already. */
export function restoreRows(
  page: MailboxMessagesPage,
  snapshots: readonly RemovedRowSnapshot[],
): MailboxMessagesPage {
  const missing = snapshots
    .filter(({ message }) => !page.results.some((row) => isSameMessage(row, message)))
    .sort((a, b) => a.index - b.index);
  if (missing.length === 0) return page;
  const results = [...page.results];
  for (const snapshot of missing) results.splice(findPlace(results, snapshot), 0, snapshot.message);
  return { ...page, total: page.total + missing.length, results };
}

const WORD_BY_PIECE = new Map<string, MessageFilterWord>([
  ['flagged=true', 'starred'],
  ['seen=true', 'read'],
  ['seen=false', 'unread'],
  ['hasAttachments=true', 'attachments'],
  ['encrypted=true', 'encrypted'],
]);

interface ListJudgement {
  /** The filters of the query that the device can test. */
  filter: MessageFilterWord[];
  /** False when the query also has an address or a search, which only the service can judge. */
  isComplete: boolean;
}

/** Reads from the list's query which filters the device can test. */
export function judgeListQuery(params: string): ListJudgement {
  const pieces = params.replace(/^\?/, '').split('&').filter(Boolean);
  const filter = pieces.flatMap((piece) => WORD_BY_PIECE.get(piece) ?? []);
  return { filter, isComplete: filter.length === pieces.length };
}

/** Whether the change can bring rows into the list that its filter kept out before. */
export function mayAdmitRows(filter: MessageFilter, { seen, flagged }: Partial<MessageRow>): boolean {
  if (filter === 'all') return false;
  return (
    (seen === true && filter.includes('read')) ||
    (seen === false && filter.includes('unread')) ||
    (flagged === true && filter.includes('starred'))
  );
}

/**
 * A list shows a thread by its newest message that passes the filter. When that message no longer passes, another one
 * may take its place. The star belongs to the whole thread.
 */
const mayBeReplaced = (
  { threadSize = 1 }: MessageRow,
  { seen }: Partial<MessageRow>,
  filter: MessageFilter,
): boolean => threadSize > 1 && seen !== undefined && mayAdmitRows(filter, { seen: !seen });

export const mayReplaceRows = (
  { results }: MailboxMessagesPage,
  isConcerned: Test<MessageRow>,
  updates: Partial<MessageRow>,
  filter: MessageFilter,
): boolean => results.some((row) => isConcerned(row) && mayBeReplaced(row, updates, filter));

/** Tests rows against the messages that an event names: an id means something only inside its folder. */
export function namesMessage(references: readonly { mailbox: string; uid: number }[]) {
  const mailboxes = new Map<number, string[]>();
  for (const { mailbox, uid } of references) {
    mailboxes.set(uid, [...(mailboxes.get(uid) ?? []), mailbox]);
  }
  return ({ mailbox, id }: Pick<MessageRow, 'mailbox' | 'id'>): boolean =>
    mailboxes.get(id)?.includes(mailbox) ?? false;
}

/** Tests rows against threads; a row without one belongs to none. */
export function belongsToThreads(threadIds: readonly string[]) {
  const threads = new Set<string | undefined>(threadIds.filter(Boolean));
  return ({ thread }: Pick<MessageRow, 'thread'>): boolean => threads.has(thread);
}
