/*
 * Tests the functions that filter, query, order and join message lists, on plain rows without a
 * store or service. Most cases sit in tables, and the rows differ only in what a case is about.
 * The last group runs the three ways of joining pages against one loaded list.
 */
import { describe, expect, test } from 'vitest';
import type { MessageRow } from '@/mail/records';
import {
  appendNextPage,
  buildMessageListQueryString,
  isMessageCreatedRelevantToCurrentMailbox,
  keepLoadedRows,
  mergeMissingMessagesIntoResults,
  passesFilter,
  replaceFirstPage,
  shouldFetchNextMessagesPage,
} from './messageList';
import type { MessageFilter } from './types';

/**
 * Each id gets its own thread, so rows share one only where a case says so. `minute` sets the
 * order by `idate` and must stay below 60 to give a readable date. `more` comes last and can also
 * set a field to undefined.
 */
const row = (id: number, minute: number, more: Partial<MessageRow> = {}): MessageRow => ({
  id,
  mailbox: 'inbox',
  thread: `t${id}`,
  idate: `2025-01-30T10:${String(minute).padStart(2, '0')}:00.000Z`,
  date: '2025-01-30T10:00:00Z',
  from: { name: '', address: 'ann@example.com' },
  subject: '',
  intro: '',
  ...more,
});

// A row must pass every word, so "unread read" refuses all rows, while an empty filter refuses
// none. The word "constructor" stands for an unknown one that a plain object would find among its
// inherited members.
test.each<[Partial<MessageRow>, string, boolean]>([
  [{}, 'all', true],
  [{}, '', true],
  [{}, 'unread', true],
  [{}, 'read', false],
  [{ seen: true }, 'unread read', false],
  [{ flagged: true }, 'starred', true],
  [{ flagged: true, seen: true }, 'starred unread', false],
  [{ attachments: [] }, 'attachments', false],
  [{ encrypted: true }, 'encrypted', true],
  [{ flagged: true }, 'starred constructor', false],
])('a row with %o under the filter "%s" passes: %s', (more, words, passes) => {
  // Splitting an empty text gives one empty word, which is removed here to leave an empty filter.
  const filter = words === 'all' ? 'all' : (words.split(' ').filter(Boolean) as MessageFilter);
  expect(passesFilter(row(1, 0, more), filter)).toBe(passes);
});

// The order of the words doesn't change the query, since it serves as a cache key. "read" wins
// over "unread", and an empty alias or cursor adds nothing.
test.each<[MessageFilter, string | undefined, string | undefined, string]>([
  ['all', undefined, undefined, ''],
  ['all', '', '', ''],
  ['all', undefined, 'C', '?cursor=C'],
  [['unread', 'starred'], 'A', undefined, '?flagged=true&seen=false&address=A'],
  [['unread', 'read'], undefined, undefined, '?seen=true'],
  [['encrypted', 'attachments'], 'A', 'C', '?hasAttachments=true&encrypted=true&address=A&cursor=C'],
])('filter %j, alias %s and cursor %s ask for "%s"', (filter, alias, cursor, query) => {
  expect(buildMessageListQueryString(filter, alias, { cursor })).toBe(query);
});

// Ten rows are in hand: 25 wanted asks for more, 10 is already met, 0 means no wish, and without a
// cursor there is nothing to ask with.
test('another page is fetched only for rows that are wanted and there', () => {
  const page = { total: 40, results: Array.from({ length: 10 }, (_, id) => row(id, 0)), nextCursor: 'c' };
  expect(shouldFetchNextMessagesPage(page, 25)).toBe(true);
  expect(shouldFetchNextMessagesPage(page, 10)).toBe(false);
  expect(shouldFetchNextMessagesPage(page, 0)).toBe(false);
  expect(shouldFetchNextMessagesPage({ ...page, nextCursor: undefined }, 25)).toBe(false);
});

test.each<[string, MessageRow, number[]]>([
  ['goes after every row that is as new', row(9, 20), [1, 2, 3, 9, 4]],
  ['replaces the row of its thread, even a newer one', row(9, 5, { thread: 't1' }), [2, 3, 4, 9]],
  ['is not listed twice', row(2, 59, { thread: undefined }), [1, 2, 3, 4]],
  ['stays out when the filter refuses it', row(9, 20, { thread: 't1', seen: true }), [1, 2, 3, 4]],
  ['goes last when its date cannot be read', row(9, 20, { idate: 'soon' }), [1, 2, 3, 4, 9]],
  ['without a thread stands for itself', row(9, 15, { thread: undefined }), [1, 2, 3, 9, 4]],
])('a merged row %s', (_, incoming, ids) => {
  // Rows 2 and 3 share a minute, so a row of minute 20 lands behind both and before row 4. Row 3
  // has no thread, which shows that two missing threads don't count as the same one.
  const results = [row(1, 30), row(2, 20), row(3, 20, { thread: undefined }), row(4, 10)];
  const merged = mergeMissingMessagesIntoResults(results, [incoming], ['unread']);
  expect(merged.map(({ id }) => id)).toEqual(ids);
  // The merge works on a copy; inserting into the list itself would leave five rows in the first
  // case.
  expect(results).toHaveLength(4);
});

test('a message concerns its own folder and those that list its thread', () => {
  // Row 2 lies in another folder but is listed, so its thread counts. The empty thread of row 3
  // matches nothing.
  const rows = [row(1, 0), row(2, 0, { mailbox: 'sent' }), row(3, 0, { thread: '' })];
  const isRelevant = (mailbox: string, thread: string) =>
    isMessageCreatedRelevantToCurrentMailbox({ mailbox, thread }, rows, 'inbox');
  expect([isRelevant('inbox', 't9'), isRelevant('sent', 't2'), isRelevant('sent', '')]).toEqual([
    true,
    true,
    false,
  ]);
});

describe('a list that meets another page of its folder', () => {
  const loaded = {
    total: 4,
    results: [row(4, 4), row(3, 3), row(2, 2), row(1, 1, { thread: 't9' })],
    nextCursor: 'c1',
  };
  const ids = ({ results }: { results: MessageRow[] }) => results.map(({ id }) => id);

  test.each([
    ['keeps older rows below one that ends among its own', replaceFirstPage, [5, 4, 3, 2, 1]],
    ['goes on with what it lacks', appendNextPage, [4, 3, 2, 1, 5]],
    ['keeps what is in hand', keepLoadedRows, [5, 4, 3, 2, 1]],
  ])('%s', (_, merge, merged) => {
    // The page ends at row 3, inside the loaded list, and its total grew by one, which row 5
    // accounts for. So rows 2 and 1 can follow without a gap.
    const page = { total: 5, results: [row(5, 5), row(4, 4), row(3, 3)], nextCursor: 'c2' };
    expect(ids(merge(loaded, page))).toEqual(merged);
  });

  test.each([replaceFirstPage, appendNextPage, keepLoadedRows])('lists a thread once (%#)', (merge) => {
    // Row 9 is new but belongs to the thread of loaded row 1. Putting the page first drops row 1,
    // appending drops row 9.
    const page = { total: 4, results: [row(9, 9), row(4, 4)], nextCursor: 'c2' };
    const merged = merge(loaded, page).results.map(({ thread }) => thread);
    expect(merged).toHaveLength(new Set(merged).size);
  });
});
