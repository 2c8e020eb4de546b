import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { MessageFilter, MessageFilterWord } from './types';

/** The most pages fetched one after another to gather enough rows of one folder. */
export const MAX_MESSAGE_MOVE_FETCH_PAGES = 5;

export const NO_MESSAGES: MailboxMessagesPage = { total: 0, results: [] };

const NO_WORDS: MessageFilterWord[] = [];

const FILTER_TESTS = new Map<string, (row: MessageRow) => boolean>([
  ['unread', (row) => !row.seen],
  ['read', (row) => row.seen === true],
  ['starred', (row) => row.flagged === true],
  ['attachments', (row) => (row.attachments?.length ?? 0) > 0],
  ['encrypted', (row) => row.encrypted === true],
]);

export function normalizeMessageFilters(filter: MessageFilter): MessageFilterWord[] {
  return filter === 'all' ? NO_WORDS : filter;
}

export function hasMessageFilters(filter: MessageFilter): boolean {
  return normalizeMessageFilters(filter).length > 0;
}

export function passesFilter(row: MessageRow, filter: MessageFilter): boolean {
  return normalizeMessageFilters(filter).every((word) => FILTER_TESTS.get(word)?.(row) ?? false);
}

/**
 * Builds the query of a folder's list, which is also the key of its cached pages: the same choice always gives the same
 * text. Ids and cursors are URL-safe.
 */
export function buildMessageListQueryString(
  filter: MessageFilter,
  aliasId?: string | null,
  options?: { cursor?: string | null },
): string {
  const words = normalizeMessageFilters(filter);
  const pieces: string[] = [];
  if (words.includes('starred')) pieces.push('flagged=true');
  if (words.includes('read')) pieces.push('seen=true');
  else if (words.includes('unread')) pieces.push('seen=false');
  if (words.includes('attachments')) pieces.push('hasAttachments=true');
  if (words.includes('encrypted')) pieces.push('encrypted=true');
  if (aliasId) pieces.push(`address=${aliasId}`);
  if (options?.cursor) pieces.push(`cursor=${options.cursor}`);
  return pieces.length > 0 ? `?${pieces.join('&')}` : '';
}

/** A row's key in every list: ids are unique only inside a folder. */
export function getMessageKey(mailbox: string, id: number | string): string {
  return `${mailbox}:${id}`;
}

export function isSameMessage(
  a: Pick<MessageRow, 'id' | 'mailbox'>,
  b: Pick<MessageRow, 'id' | 'mailbox'>,
): boolean {
  return a.id === b.id && a.mailbox === b.mailbox;
}

/** Two rows without a thread id don't share a thread. */
export function isSameThread(a: Pick<MessageRow, 'thread'>, b: Pick<MessageRow, 'thread'>): boolean {
  return Boolean(a.thread) && a.thread === b.thread;
}

/** Whether two lists hold the very same rows. */
export function isSameList(a: readonly MessageRow[], b: readonly MessageRow[]): boolean {
  return a.length === b.length && a.every((row, index) => row === b[index]);
}

export function appendMessagesPage(
  previous: MailboxMessagesPage,
  next: MailboxMessagesPage,
): MailboxMessagesPage {
  return { ...next, results: [...previous.results, ...next.results] };
}

export function shouldFetchNextMessagesPage(page: MailboxMessagesPage, wantedRows?: number): boolean {
  if (!wantedRows || !page.nextCursor) return false;
  return page.results.length < wantedRows;
}

/**
 * Puts the row after every row that is as new or newer; a date that cannot be read is never earlier. `instants`
 * holds the rows' dates: reading thousands of them again for every row would cost a frame.
 */
function insertMessageByIdateDesc(list: MessageRow[], instants: number[], row: MessageRow): void {
  const instant = Date.parse(row.idate);
  const earlier = instants.findIndex((listed) => listed < instant);
  const position = earlier === -1 ? list.length : earlier;
  list.splice(position, 0, row);
  instants.splice(position, 0, instant);
}

/** Lists show one row per thread: the incoming row replaces the listed one and moves to the place of its date. */
export function mergeMissingMessagesIntoResults(
  results: readonly MessageRow[],
  incoming: readonly MessageRow[],
  filter: MessageFilter,
): MessageRow[] {
  const merged = [...results];
  const instants = results.map(({ idate }) => Date.parse(idate));
  const threads = new Set(results.map(({ thread }) => thread));
  for (const row of incoming) {
    if (!passesFilter(row, filter)) continue;
    const former = threads.has(row.thread) ? merged.findIndex((listed) => isSameThread(listed, row)) : -1;
    if (former !== -1) {
      merged.splice(former, 1);
      instants.splice(former, 1);
    } else if (merged.some((listed) => isSameMessage(listed, row))) {
      continue;
    }
    insertMessageByIdateDesc(merged, instants, row);
    threads.add(row.thread);
  }
  return merged;
}

export function isMessageCreatedRelevantToCurrentMailbox(
  message: Pick<MessageRow, 'mailbox' | 'thread'>,
  loadedRows: readonly MessageRow[],
  currentMailboxId: string | null | undefined,
): boolean {
  return message.mailbox === currentMailboxId || loadedRows.some((row) => isSameThread(row, message));
}

/** Tests rows of one folder against those that are listed. A thread stands in a list once. */
function isListedIn(results: readonly MessageRow[]) {
  const ids = new Set(results.map(({ id }) => id));
  const threads = new Set(results.map(({ thread }) => thread));
  return ({ id, thread }: MessageRow): boolean => ids.has(id) || (Boolean(thread) && threads.has(thread));
}

/**
 * The new first page, followed by the older rows that were loaded below it, so that the list doesn't shrink while the
 * user scrolls. Works only where the new page ends at a row of the old list: otherwise rows between them may be
 * missing.
 */
export function replaceFirstPage(
  loaded: MailboxMessagesPage,
  page: MailboxMessagesPage,
): MailboxMessagesPage {
  // This list comes from the device, which stores its first rows without a cursor.
  if (!loaded.nextCursor && loaded.results.length < loaded.total) return page;
  const last = page.results.at(-1);
  const end = last && page.nextCursor ? loaded.results.findIndex((row) => isSameMessage(row, last)) : -1;
  if (end === -1 || end === loaded.results.length - 1) return page;
  const isLoaded = isListedIn(loaded.results);
  const arrived = page.results.filter((row) => !isLoaded(row));
  // The others that have arrived are older, and may lie between the loaded rows.
  if (page.total - loaded.total > arrived.length) return page;
  const isFresh = isListedIn(page.results);
  const older = loaded.results.slice(end + 1).filter((row) => !isFresh(row));
  return { ...page, results: [...page.results, ...older], nextCursor: loaded.nextCursor };
}

/** The loaded rows followed by those of the next page that are new. */
export function appendNextPage(loaded: MailboxMessagesPage, page: MailboxMessagesPage): MailboxMessagesPage {
  const isLoaded = isListedIn(loaded.results);
  return appendMessagesPage(loaded, { ...page, results: page.results.filter((row) => !isLoaded(row)) });
}

/** The page, followed by all loaded rows that it lacks. Rows on screen stay, even if they no longer belong here. */
export function keepLoadedRows(loaded: MailboxMessagesPage, page: MailboxMessagesPage): MailboxMessagesPage {
  if (loaded.results.length === 0) return page;
  const isFresh = isListedIn(page.results);
  const others = loaded.results.filter((row) => !isFresh(row));
  const hadMore = loaded.results.length > page.results.length;
  const nextCursor = (hadMore && loaded.nextCursor) || page.nextCursor;
  return { ...page, results: [...page.results, ...others], nextCursor };
}
