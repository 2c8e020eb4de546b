/*
 * Builds one page of a folder's list, with one row per thread. The folder's messages are filtered,
 * sorted and grouped, then a cursor decides where the page of rows begins. Sorting and cursors
 * must share the order of `isNewer`, or pages would skip or repeat rows.
 */
import { refuse } from '../http/refusal';
import type { User } from '../world/types';
import { messagesIn } from './store';
import type { Folder, Message } from './types';
import { starredThreads, threadSizes, toRow } from './wire';

const PAGE_SIZE = 30;

/**
 * Filters come as text, and an absent one lets everything through. Those given must all match.
 */
interface ListQuery {
  flagged?: 'true';
  seen?: 'true' | 'false';
  hasAttachments?: 'true';
  encrypted?: 'true';
  /** The id of one of the user's addresses. */
  address?: string;
  search?: string;
  cursor?: string;
}

function matchesSearch(message: Message, wanted: string): boolean {
  const people = [message.from, ...message.to, ...message.cc, ...message.bcc];
  // The text of an encrypted message is ciphertext or empty, so it is left out of the search. An
  // encrypted draft still has its plain text.
  const haystack = [
    message.subject,
    message.encryptionType && !message.isDraft ? '' : message.text,
    ...people.flatMap((person) => [person.name, person.address]),
    ...message.files.map((file) => file.filename),
  ];
  return haystack.some((text) => text.toLowerCase().includes(wanted));
}

function matches(message: Message, query: ListQuery, starred: Set<string>): boolean {
  const wanted = query.search?.trim().toLowerCase();
  // The star counts for the whole thread: an unflagged message passes when its thread is in
  // `starred`. The other conditions look at the message itself.
  return (
    (!query.flagged || starred.has(message.thread)) &&
    (!query.seen || message.seen === (query.seen === 'true')) &&
    (!query.hasAttachments || message.files.length > 0) &&
    (!query.encrypted || message.encryptionType !== undefined) &&
    (!query.address || message.addressId === query.address) &&
    (!wanted || matchesSearch(message, wanted))
  );
}

type Position = Pick<Message, 'storedAt' | 'id'>;

function isNewer(a: Position, b: Position): boolean {
  // The id decides between equal times: time 100 with id 5 is newer than time 100 with id 4, and
  // time 101 is newer than both.
  return a.storedAt === b.storedAt ? a.id > b.id : a.storedAt > b.storedAt;
}

function newestFirst(a: Position, b: Position): number {
  // Needs no case for equality, because ids are unique within the one folder being listed.
  return isNewer(a, b) ? -1 : 1;
}

interface Cursor extends Position {
  direction: 'after' | 'before';
}

/**
 * A cursor holds the time and id of a row, not its number. So new mail neither repeats nor hides rows on the next page.
 */
function writeCursor(direction: Cursor['direction'], { storedAt, id }: Position): string {
  return Buffer.from(`${direction}.${storedAt}.${id}`).toString('base64url');
}

function readCursor(text: string): Cursor {
  // Decoding base64url doesn't fail on odd characters, so this pattern is what rejects a malformed
  // cursor.
  const parts = /^(after|before)\.(\d+)\.(\d+)$/.exec(Buffer.from(text, 'base64url').toString());
  if (!parts) refuse(400, 'Invalid cursor');
  return { direction: parts[1] as Cursor['direction'], storedAt: Number(parts[2]), id: Number(parts[3]) };
}

/** The newest matching message of each thread, newest thread first, with all matching ids of that thread. */
function groupByThread(messages: Message[]): { newest: Message; ids: number[] }[] {
  const groups = new Map<string, { newest: Message; ids: number[] }>();
  // Sorts in place, which is harmless for the array freshly made by `filter`. The first message
  // met in a thread is its newest, and the map keeps the threads in that order.
  for (const message of messages.sort(newestFirst)) {
    const group = groups.get(message.thread);
    if (group) group.ids.push(message.id);
    else groups.set(message.thread, { newest: message, ids: [message.id] });
  }
  return [...groups.values()];
}

export function listMessages(user: User, folder: Folder, query: ListQuery) {
  const starred = starredThreads(user);
  const rows = groupByThread(
    messagesIn(user, folder.id).filter((message) => matches(message, query, starred)),
  );
  const cursor = query.cursor === undefined ? null : readCursor(query.cursor);
  let start = 0;
  if (cursor) {
    // Finds the cursor's place even if its row is gone. With rows at times 90, 80 and 70, "after
    // 80" gives place 1 and starts at 2. Without the 80, place 1 holds the 70 and the page starts
    // there. No hit means that all rows are newer, so the place is the end.
    const firstAtOrBehind = rows.findIndex(({ newest }) => !isNewer(newest, cursor));
    const place = firstAtOrBehind < 0 ? rows.length : firstAtOrBehind;
    const isThere = rows[place]?.newest.id === cursor.id && rows[place]?.newest.storedAt === cursor.storedAt;
    // Going back from place 40 starts at row 10. From place 12 it starts at 0 and still fills the
    // page, so rows from the cursor onwards can appear again.
    start = cursor.direction === 'before' ? Math.max(0, place - PAGE_SIZE) : place + (isThere ? 1 : 0);
  }
  // May be empty, and then neither cursor is returned.
  const page = rows.slice(start, start + PAGE_SIZE);
  const first = page[0]?.newest;
  const last = page.at(-1)?.newest;
  const sizes = threadSizes(user);
  // `total` counts threads, not messages. A cursor is included just when there are rows on its
  // side of the page.
  return {
    success: true,
    total: rows.length,
    results: page.map(({ newest, ids }) => toRow(user, newest, { sizes, starred, draftIds: ids })),
    ...(last && start + PAGE_SIZE < rows.length && { nextCursor: writeCursor('after', last) }),
    ...(first && start > 0 && { prevCursor: writeCursor('before', first) }),
  };
}
