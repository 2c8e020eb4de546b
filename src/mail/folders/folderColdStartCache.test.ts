/*
 * Checks what the cold-start cache stores, drops and returns. The tests write through the cache,
 * then open the same store by name to look at raw records or damage them. Time is faked, so age
 * and order of writing depend only on how far a test moves the clock. The last group loads the
 * cache anew over a store that throws.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { MailboxMessagesPage } from '@/mail/records';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { folderColdStartCache as cache } from './folderColdStartCache';

const WEEK_MS = 604_800_000;
const store = openKeyValueStore('folder-cold-start-cache');

const pageOf = (rows: number, mailbox = 'inbox'): MailboxMessagesPage => ({
  total: rows,
  results: Array.from({ length: rows }, (_, index) => ({
    id: index + 1,
    mailbox,
    idate: '2025-01-30T10:00:00Z',
    date: '2025-01-30T10:00:00Z',
    from: { name: '', address: 'ann@example.com' },
    subject: '',
    intro: '',
  })),
});

const folders = [{ id: 'inbox', name: 'Inbox', path: 'Inbox', total: 1, unseen: 1 }];
/**
 * Keeps the order of `getPages`, newest first. A page with empty `params` shows as its bare folder
 * id, such as "f2".
 */
const shown = (userId: string) => cache.getPages(userId).map(({ mailbox, params }) => mailbox + params);

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2025, 0, 30) });
  cache.clear();
});

// Both sides of the 80-row limit, which is inclusive. The last user is set only once a page has
// been stored, so a refused page must leave it null.
test.each([
  ['a page of 80 rows', 'inbox', '', 80, true],
  ['a page of 81 rows', 'inbox', '', 81, false],
  ['a continuation', 'inbox', '?seen=true&cursor=c', 1, false],
  ['an alias’s page', 'inbox', '?address=a1', 1, true],
  ['a page of no folder', '', '', 1, false],
])('%s (%s%s) is stored: %s', (_, mailbox, params, rows, isStored) => {
  cache.putPage('ann', mailbox, params, pageOf(rows));
  expect(cache.getPages('ann')).toHaveLength(isStored ? 1 : 0);
  expect(cache.getLastUserId()).toBe(isStored ? 'ann' : null);
});

// The limit counts pages of all accounts together. Bob's f1 is the oldest of twelve. Writing f2
// again replaces its entry and makes it the newest, so nothing is pushed out. Only f13, the
// thirteenth page, costs f1 its place, which leaves Ann with f2 to f13.
test('the twelve pages written last remain, over all accounts', () => {
  for (let folder = 1; folder <= 12; folder += 1) {
    cache.putPage(folder === 1 ? 'bob' : 'ann', `f${folder}`, '', pageOf(1));
    vi.advanceTimersByTime(1);
  }
  cache.putPage('ann', 'f2', '', pageOf(2));
  expect(shown('ann')[0]).toBe('f2');
  expect(shown('bob')).toEqual(['f1']);

  vi.advanceTimersByTime(1);
  cache.putPage('ann', 'f13', '', pageOf(1));
  expect(shown('bob')).toEqual([]);
  expect(shown('ann')).toHaveLength(12);
  expect(store.getAllKeys().filter((key) => key.startsWith('folder-page-v1:'))).toHaveLength(12);
});

// An age of exactly one week still counts as fresh; one millisecond more doesn't. Reading Ann's
// pages leaves Bob's expired record in the store, and the next write, even by Ann, removes it.
test('what is older than a week is gone', () => {
  cache.putPage('ann', 'inbox', '', pageOf(1));
  cache.putPage('bob', 'inbox', '', pageOf(1));
  cache.putMailboxes('ann', folders);
  vi.advanceTimersByTime(WEEK_MS);
  expect([shown('ann'), cache.getMailboxes('ann')]).toEqual([['inbox'], folders]);
  vi.advanceTimersByTime(1);
  expect([shown('ann'), cache.getMailboxes('ann')]).toEqual([[], null]);
  expect(store.getString('folder-page-v1:bob:inbox:')).toBeDefined();
  cache.putPage('ann', 'sent', '', pageOf(1));
  expect(store.getString('folder-page-v1:bob:inbox:')).toBeUndefined();
});

test('damaged values are ignored, and the rest is kept', () => {
  cache.putPage('ann', 'inbox', '', pageOf(1));
  cache.putPage('ann', 'sent', '', pageOf(1));
  cache.putMailboxes('ann', folders);
  store.set('folder-page-v1:ann:inbox:', '{"results":');
  // This parses, but has no `savedAt`: its age is NaN, which fails the comparison with the limit,
  // so the record counts as expired.
  store.set('folder-mailboxes-v1:ann', '[]');
  expect([shown('ann'), cache.getMailboxes('ann')]).toEqual([['sent'], null]);
  // Pages are found through the index alone, so without a usable entry even the intact "sent" page
  // isn't returned.
  store.set('folder-pages-index-v1', '[null,{"key":7}]');
  expect(shown('ann')).toEqual([]);
});

const [row] = pageOf(1).results;
// One bad row condemns the whole page, though the row before it is intact, and the read that finds
// the damage also removes the record.
test.each([
  null,
  { ...row, subject: {} },
  { ...row, from: { name: null } },
  { ...row, to: [null] },
  { ...row, attachments: [{ filename: 5 }] },
])('a page with the damaged row %j is dropped', (damaged) => {
  cache.putPage('ann', 'inbox', '', pageOf(1));
  store.set('folder-page-v1:ann:inbox:', JSON.stringify({ total: 2, results: [row, damaged] }));
  expect(shown('ann')).toEqual([]);
  expect(store.getString('folder-page-v1:ann:inbox:')).toBeUndefined();
});

test.each([null, { ...folders[0], path: 5 }])('a list of folders with %j in it is dropped', (damaged) => {
  // Saved just now, so that age can't be the reason for the null.
  const record = { savedAt: Date.now(), mailboxes: [...folders, damaged] };
  store.set('folder-mailboxes-v1:ann', JSON.stringify(record));
  expect(cache.getMailboxes('ann')).toBeNull();
});

test('the folders and pages of an account that leaves are removed', () => {
  for (const userId of ['ann', 'bob']) {
    cache.putPage(userId, 'inbox', '', pageOf(1));
    cache.putMailboxes(userId, folders);
  }
  // Bob wrote last and is therefore the last user. His removal clears that id too, and it doesn't
  // fall back to Ann.
  cache.removeAccount('bob');
  expect([shown('ann'), cache.getMailboxes('ann')]).toEqual([['inbox'], folders]);
  expect(store.getAllKeys().filter((key) => key.includes('bob'))).toEqual([]);
  expect(cache.getLastUserId()).toBeNull();
});

describe('without storage', () => {
  test.each(['open', 'use'])('that fails to %s, the cache is empty and throws nothing', async (failure) => {
    // The import at the top has already loaded the cache with a store. Only after a reset does the
    // import below run the module again and open the mocked one.
    vi.resetModules();
    const fail = () => {
      throw new Error('storage is broken');
    };
    const broken = { getString: fail, set: fail, remove: fail, clearAll: fail };
    // `doMock` isn't hoisted, unlike `vi.mock`, so it can use `fail` and `failure`, but it must
    // come before the import.
    vi.doMock('@/platform/keyValueStore', () => ({
      openKeyValueStore: failure === 'open' ? fail : () => broken,
    }));
    const { folderColdStartCache } = await import('./folderColdStartCache');
    folderColdStartCache.putPage('ann', 'inbox', '', pageOf(1));
    folderColdStartCache.putMailboxes('ann', folders);
    folderColdStartCache.clear();
    folderColdStartCache.removeAccount('ann');
    expect(folderColdStartCache.getPages('ann')).toEqual([]);
    expect(folderColdStartCache.getMailboxes('ann')).toBeNull();
    expect(folderColdStartCache.getLastUserId()).toBeNull();
  });
});
