/*
 * Fills the device through a cache until it takes no more, then checks that `storage.set` still
 * succeeds and the first cached letter is gone.
 */
import { expect, test } from 'vitest';
import { createDeviceCache, forgetWithAccounts } from './deviceCache';
import { storage } from './storage';

test('on a full device the caches are cleared to store a small value', () => {
  const cache = createDeviceCache({
    name: 'letters',
    indexKey: 'index',
    recordPrefix: 'letter:',
    bounds: { entries: 50, ageMs: 60_000 },
  });
  forgetWithAccounts(cache);
  const letter = 'x'.repeat(100_000);
  let count = 0;
  // Ends at the first refused write. At least 11 accepted letters make 1,100,000 characters.
  while (cache.put({ key: `letter:${count}`, userId: 'alice' }, letter)) count += 1;
  expect(count).toBeGreaterThan(10);

  storage.set('lock', letter);
  expect(storage.getString('lock')).toBe(letter);
  expect(cache.find('letter:0')).toBeUndefined();
});
