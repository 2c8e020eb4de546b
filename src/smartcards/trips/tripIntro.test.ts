/*
 * Tests the record of seen trips through its two functions and through the raw JSON in the store,
 * which all the tests share. The first test needs a record without 'abc', so it has to run before
 * the others.
 */
import { expect, test, vi } from 'vitest';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { hasSeenIntro, markIntroSeen } from './tripIntro';

const store = openKeyValueStore('smart-cards');
const readStored = () => JSON.parse(store.getString('trip-intro-seen') ?? '');

// Marking 'abc' again moves its hash to the end, so '45h', the hash of the empty key (5381 in base
// 36), comes first.
test('remembers the last two hundred trips by their hashes', () => {
  expect(hasSeenIntro('abc')).toBe(false);
  for (const key of ['abc', '', 'a\u{1f6eb}', 'abc']) markIntroSeen(key);
  expect(readStored()).toEqual(['45h', expect.any(String), '3772q3']);
  for (let trip = 0; trip < 200; trip += 1) markIntroSeen(`${trip}`);
  expect(readStored()).toHaveLength(200);
  expect([hasSeenIntro('abc'), hasSeenIntro('0')]).toEqual([false, true]);
});

// The first two texts parse but aren't arrays, and the third doesn't parse.
test.each(['{}', 'null', '['])('starts with an empty record if %s is stored', (text) => {
  store.set('trip-intro-seen', text);
  expect(hasSeenIntro('abc')).toBe(false);
  markIntroSeen('abc');
  expect(readStored()).toEqual(['3772q3']);
});

test('goes on when the storage is full', () => {
  vi.spyOn(store, 'set').mockImplementation(() => {
    throw new Error('full');
  });
  expect(() => markIntroSeen('def')).not.toThrow();
});
