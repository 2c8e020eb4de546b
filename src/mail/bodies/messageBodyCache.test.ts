/*
 * Checks the message cache from both sides: through its own methods, and by reading or damaging
 * the raw records and the index in the store beneath it. The clock is fake and moves only when a
 * test moves it, so ages and intervals can be tested to the millisecond. Each test begins with an
 * empty cache. The rules for what may be stored, and the pruning of the index, are also tested
 * directly, without the store.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { FullMessage } from '@/mail/records';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { hasRenderableMessageBody, isCacheableMessage } from './messageBody';
import { type BodyCacheIndexEntry, messageBodyCache as cache, pruneIndex } from './messageBodyCache';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
/**
 * Must be the name that the cache itself uses, or the tests would look into another store.
 */
const store = openKeyValueStore('message-body-cache-storage');

/**
 * The defaults make a message that may be stored; `more` comes last and overrides them.
 */
const message = (id: number, more: Partial<FullMessage> = {}): FullMessage => ({
  id,
  mailbox: 'inbox',
  idate: '2025-01-30T10:00:00Z',
  date: '2025-01-30T10:00:00Z',
  from: { name: '', address: 'ann@example.com' },
  subject: '',
  intro: '',
  seen: false,
  html: ['<p>Hello</p>'],
  ...more,
});

const readIndex = (): BodyCacheIndexEntry[] =>
  JSON.parse(store.getString('message-body-cache-index-v3') ?? '[]');

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2025, 0, 30) });
  cache.clear();
});

// The first flag says whether there is something to read, the second whether it may be stored. An
// id of 0 is falsy, so such a message is readable but isn't stored.
test.each<[string, Partial<FullMessage>, boolean, boolean]>([
  ['a blank page', { html: [' ', '\n'], text: ' ' }, false, false],
  ['a blank page with a text', { html: ' ', text: 'Hi' }, true, true],
  ['password mail', { encryptionType: 'password' }, true, false],
  ['encrypted mail', { encrypted: true }, true, false],
  ['opened content', { isEncryptedContent: true }, true, false],
  ['a message without an id', { id: 0 }, true, false],
])('%s can be read or stored', (_, more, isRenderable, isCacheable) => {
  expect(hasRenderableMessageBody(message(1, more))).toBe(isRenderable);
  expect(isCacheableMessage(message(1, more))).toBe(isCacheable);
});

test('a stored message comes back without its files, read as the list says', () => {
  const file = { id: 'a', filename: 'a.txt', size: 3, contentType: 'text/plain' };
  cache.put('ann', message(1, { attachments: [{ ...file, content: 'YWJj' }] }));
  // The file's description survives, but its `content` is taken out before the record is written.
  expect(cache.get('ann', 'inbox', 1)).toEqual(message(1, { attachments: [file] }));
  expect(cache.get('bob', 'inbox', 1)).toBeNull();
  // Changes only the index entry. The stored text still says unread, and the entry's mark is laid
  // over it on reading.
  cache.setSeen('ann', 'inbox', 1, true);
  expect(cache.get('ann', 'inbox', 1)?.seen).toBe(true);
  expect(cache.hydrate('ann').map(({ seen }) => seen)).toEqual([true]);
});

test('the earlier messages of a thread are returned, the newest first', () => {
  // Ids follow the positions, starting at 1. Message 5 is newer than the one asked about, and
  // message 4 is older but falls outside the limit of two.
  const dates = ['2025-01-30', '2025-01-29', '2025-01-28', '2025-01-27', '2025-01-31'];
  dates.forEach((date, index) => {
    cache.put('ann', message(index + 1, { thread: 't', date }));
  });
  cache.put('ann', message(6, { thread: 'other', date: '2025-01-28' }));
  cache.put('bob', message(7, { thread: 't', date: '2025-01-28' }));
  const getIds = (own: FullMessage) => cache.getEarlier('ann', own, 2).map(({ id }) => id);
  expect(getIds(message(1, { thread: 't', date: '2025-01-30' }))).toEqual([2, 3]);
  expect(getIds(message(1, { thread: undefined }))).toEqual([]);
});

test('a record may have 512 KiB', () => {
  // Measures everything but the fill. The empty `attachments` is included because `put` writes
  // that list even when the message has none.
  const frame = JSON.stringify({ ...message(1, { html: [''] }), attachments: [] }).length;
  // Two bytes count for each UTF-16 unit, so 262,144 units are exactly 524,288 bytes; one more "x"
  // is over the limit.
  const fill = (more: number) => message(1, { html: ['x'.repeat(262_144 - frame + more)] });
  cache.put('ann', fill(1));
  expect(cache.get('ann', 'inbox', 1)).toBeNull();
  cache.put('ann', fill(0));
  expect(readIndex()[0]?.size).toBe(524_288);
});

test('the same message is written again only when it changed or a minute has passed', () => {
  cache.put('ann', message(1));
  const [first] = readIndex();
  // One millisecond short of the window, so the same content is still skipped and the entry stays
  // as it was.
  vi.advanceTimersByTime(MINUTE_MS - 1);
  cache.put('ann', message(1));
  expect(readIndex()).toEqual([first]);
  // A different read mark is a change, so the window doesn't apply and `savedAt` moves on.
  cache.put('ann', message(1, { seen: true }));
  expect(readIndex()[0]?.savedAt).toBe(first!.savedAt + MINUTE_MS - 1);
});

test('records from a time when the clock was fast don’t keep new messages out', () => {
  vi.setSystemTime(Date.UTC(2025, 5, 30));
  // More than the 50 entries that fit, so the cache is full of times that lie in the future once
  // the clock is set back.
  for (let id = 1; id <= 60; id += 1) cache.put('ann', message(id));
  vi.setSystemTime(Date.UTC(2025, 0, 30));
  cache.put('ann', message(900));
  cache.put('ann', message(901));
  expect(cache.hydrate('ann').map(({ id }) => id)).toEqual(expect.arrayContaining([900, 901, 60]));
});

test('reading keeps a message in front, but rarely writes', () => {
  cache.put('ann', message(1));
  const { touchedAt } = readIndex()[0]!;
  vi.advanceTimersByTime(5 * MINUTE_MS);
  cache.get('ann', 'inbox', 1);
  expect(readIndex()[0]?.touchedAt).toBe(touchedAt);
  // The interval must be exceeded, not just reached: at exactly five minutes nothing was written,
  // one millisecond later the entry is touched.
  vi.advanceTimersByTime(1);
  cache.get('ann', 'inbox', 1);
  expect(readIndex()[0]?.touchedAt).toBe(touchedAt + 5 * MINUTE_MS + 1);
});

test('after two weeks a message is not read, and the next write removes it', () => {
  cache.put('ann', message(1));
  vi.advanceTimersByTime(14 * DAY_MS + 1);
  expect(cache.get('ann', 'inbox', 1)).toBeNull();
  // Reading passes over the expired entry but leaves it in the index; the next `put` clears it
  // away together with its record.
  expect(readIndex()).toHaveLength(1);
  cache.put('ann', message(2));
  expect(readIndex().map(({ messageId }) => messageId)).toEqual([2]);
  expect(store.getString('message-body-cache-v3:ann:inbox:1')).toBeUndefined();
});

test('a damaged record, or one that doesn’t fit its entry, is removed', () => {
  for (const id of [1, 2, 3]) cache.put('ann', message(id));
  // Valid JSON, but a list of HTML parts may not contain null, so the record isn't accepted as a
  // message.
  store.set(
    'message-body-cache-v3:ann:inbox:3',
    JSON.stringify({ ...message(3), html: ['<p>Hi</p>', null] }),
  );
  // A sound message under the wrong key: its id 7 doesn't match the 1 in the entry.
  store.set('message-body-cache-v3:ann:inbox:1', JSON.stringify(message(7)));
  expect(cache.get('ann', 'inbox', 1)).toBeNull();
  store.set('message-body-cache-v3:ann:inbox:2', '{');
  expect(cache.hydrate('ann')).toEqual([]);
  // The index key goes too once no entry is left.
  expect(store.getAllKeys()).toEqual([]);
});

test('a record without an entry is removed at the next start', async () => {
  cache.put('ann', message(1));
  store.set('message-body-cache-v3:ann:inbox:9', '{}');
  store.set('message-body-cache-v2', '{}');
  // The next import then runs the cache module afresh, as a start of the app would.
  vi.resetModules();
  // Gives the fresh module the same store, with the leftovers still in it.
  vi.doMock('@/platform/keyValueStore', () => ({ openKeyValueStore: () => store }));
  const { messageBodyCache } = await import('./messageBodyCache');
  expect(messageBodyCache.get('ann', 'inbox', 1)).not.toBeNull();
  // What remains is the index and the one record that it lists.
  expect(store.getAllKeys()).toHaveLength(2);
});

test('the messages of an account that leaves are removed', () => {
  cache.put('ann', message(1));
  cache.put('bob', message(1));
  cache.removeAccount('bob');
  expect(cache.get('ann', 'inbox', 1)).not.toBeNull();
  expect(store.getAllKeys().filter((key) => key.includes('bob'))).toEqual([]);
});

test('a full cache drops the messages that were used longest ago, and doesn’t store too large ones', () => {
  // `touchedAt` falls as the index rises, so a higher index means a message that was used longer
  // ago.
  const entry = (index: number, size: number): BodyCacheIndexEntry => ({
    key: `k${index}`,
    userId: 'ann',
    mailbox: 'inbox',
    messageId: index,
    date: '',
    savedAt: 0,
    touchedAt: 1000 - index,
    size,
  });
  const many = Array.from({ length: 51 }, (_, index) => entry(index, 1));
  expect(pruneIndex(many, 0).evicted).toEqual([many[50]]);
  // 8 MiB are 8,388,608 bytes, so the first entry leaves 608. The second needs 609 and is dropped,
  // but the third still fits: pruning goes on after an entry that is too large.
  const large = [entry(0, 8_388_000), entry(1, 609), entry(2, 608)];
  expect(pruneIndex(large, 0)).toEqual({ kept: [large[0], large[2]], evicted: [large[1]] });
});
