/*
 * Checks which heights the cache keeps, evicts and refuses, with a second cache on the same store
 * as the restart, because a cache reads its store only once.
 */
import { expect, test, vi } from 'vitest';
import { createMemoryStore } from '@/platform/memoryStore';
import { createHeightCache } from './readerHeightCache';

const KEY = 'reader-height-cache-v1';

test('the heights of the last 300 messages survive a restart', () => {
  vi.useFakeTimers();
  const store = createMemoryStore();
  const cache = createHeightCache(() => store);
  for (let id = 1; id <= 300; id++) {
    vi.setSystemTime(id);
    cache.set('inbox', id, 1000 + id);
  }
  vi.setSystemTime(1000);
  // 1008 is only 7 from the stored 1001, below the limit of 8, so the height stays and its time
  // becomes 1000. That leaves message 2 as the oldest, which the 301st entry evicts.
  cache.set('inbox', 1, 1008);
  cache.set('inbox', '301', 500.4);

  const reopened = createHeightCache(() => store);
  expect(reopened.get('inbox', 1)).toBe(1001);
  expect(reopened.get('inbox', 2)).toBeNull();
  expect(reopened.get('inbox', 301)).toBe(500);
  expect(reopened.get('junk', 301)).toBeNull();
  vi.useRealTimers();
});

test.each(['[1]', '{"a:1":{"h":-5,"t":1}}', 'null', '{'])('damaged storage gives no heights: %s', (text) => {
  const store = createMemoryStore();
  store.set(KEY, text);
  // Looks up the key "a:1", so the entry with -5 is found missing because of its height, not its
  // key.
  expect(createHeightCache(() => store).get('a', 1)).toBeNull();
});

test('without storage the heights are kept until the application ends', () => {
  const cache = createHeightCache(() => {
    throw new Error('full');
  });
  cache.set('inbox', 5, 640);
  cache.set('inbox', null, 640);
  cache.set('', 5, 640);
  cache.set('inbox', 6, Number.NaN);
  expect([cache.get('inbox', 5), cache.get('inbox', 6), cache.get('inbox', null)]).toEqual([640, null, null]);
});
