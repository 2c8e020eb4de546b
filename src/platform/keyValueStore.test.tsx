/*
 * Checks that falsy values stay distinct from missing ones, in the page and in memory, and that
 * stores with similar names don't touch each other.
 */
import { beforeEach, expect, test } from 'vitest';
import { openKeyValueStore } from './keyValueStore';
import { createMemoryStore } from './memoryStore';

beforeEach(() => localStorage.clear());

test.each([
  ['in the page', () => openKeyValueStore('settings')],
  ['in memory', createMemoryStore],
])('a store %s distinguishes a missing value from false, zero and an empty text', (_place, open) => {
  const store = open();
  store.set('flag', false);
  store.set('count', 0);
  store.set('text', '');
  expect([store.getBoolean('flag'), store.getNumber('count'), store.getString('text')]).toEqual([
    false,
    0,
    '',
  ]);
  expect([store.getBoolean('none'), store.getNumber('none'), store.getString('none')]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(store.size).toBeGreaterThan(0);
  store.remove('flag');
  expect(store.getAllKeys().sort()).toEqual(['count', 'text']);
});

test('clearing one store leaves the others, even if their names and keys look alike', () => {
  // Encoded, the second name becomes `mail%2Fcache` and the third `mail%252Fcache`, so no key of
  // theirs begins with the first store's `mail/`. Unencoded, `mail/cache/cache/page` would, and
  // would be cleared too.
  const stores = ['mail', 'mail/cache', 'mail%2Fcache'].map(openKeyValueStore);
  for (const [index, store] of stores.entries()) store.set('cache/page', index);
  stores[0]!.clearAll();
  expect(stores.map((store) => store.getNumber('cache/page'))).toEqual([undefined, 1, 2]);
});
