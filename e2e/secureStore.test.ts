/*
 * Checks the secure store in a served page against the browser's own localStorage and IndexedDB.
 * `readAll` loads the store and returns all that it holds, and it runs before a page writes its
 * first value. `store` then sets a value, and `waitForStored` waits until it has reached
 * localStorage. A reload stands for a restart: what is read after it must come from storage and
 * not from memory.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPage } from './browser';
import { servePage } from './modulePage';

/**
 * This exists only inside the served page. Here it gives types to the functions that are passed to
 * the page, and nothing is imported at run time.
 */
declare const secureStore: typeof import('@/platform/secureStore');

const site = servePage('secureStore');

async function readAll(page: Page) {
  return page.evaluate(async () => {
    await secureStore.loadSecureStore();
    return Object.fromEntries(
      secureStore.getSecureKeys().map((key) => [key, secureStore.getSecureItem(key)]),
    );
  });
}

/**
 * The function runs in the page and can't see the variables of the test, so key and value travel
 * as its argument.
 */
const store = (page: Page, key: string, value: string) =>
  page.evaluate(([key, value]) => secureStore.setSecureItem(key!, value!), [key, value]);

/**
 * Counts the entries of the whole origin, one for each stored value.
 */
const waitForStored = (page: Page, count: number) =>
  page.waitForFunction((count) => localStorage.length === count, count);

test('a password is kept after a reload and is stored only encrypted', async () => {
  const page = await openPage(site.address);
  await readAll(page);
  await store(page, 'user_1', 'correct horse');
  await store(page, '', 'token ✓');
  await waitForStored(page, 2);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/correct|horse|token/);
  await page.reload();
  expect(await readAll(page)).toEqual({ user_1: 'correct horse', '': 'token ✓' });
});

test('a value that was damaged or moved to another account reads as absent', async () => {
  const page = await openPage(site.address);
  await readAll(page);
  await store(page, 'user_1', 'one');
  await store(page, 'user_2', 'two');
  await waitForStored(page, 2);
  await page.evaluate(() => {
    // The copied entry is intact but stands under another account's name, while 'ff' is no valid
    // entry at all. Both have to be left out without harming user_1.
    localStorage.setItem('secure/user_2', localStorage.getItem('secure/user_1')!);
    localStorage.setItem('secure/user_3', 'ff');
  });
  await page.reload();
  expect(await readAll(page)).toEqual({ user_1: 'one' });
});

test('two tabs that start together share one key and hear of each other’s changes', async () => {
  const first = await openPage(site.address);
  const second = await first.context().newPage();
  await second.goto(site.address);
  await Promise.all([readAll(first), readAll(second)]);
  await Promise.all([store(first, 'user_1', 'one'), store(second, 'user_2', 'two')]);
  // A tab with a key of its own couldn't decrypt what the other one stored, so reading 'two' here
  // proves that the key is shared.
  await first.waitForFunction(() => secureStore.getSecureItem('user_2') === 'two');
  await first.evaluate(() => secureStore.removeSecureItem('user_2'));
  // The joined list equals 'user_1' only if the first tab's value has arrived and the removed one
  // has gone.
  await second.waitForFunction(() => secureStore.getSecureKeys().join() === 'user_1');
  await first.reload();
  expect(await readAll(first)).toEqual({ user_1: 'one' });
});

test('secrets of a session that began without the database are stored once it answers', async () => {
  const page = await openPage(site.address);
  const other = await page.context().newPage();
  await other.goto(site.address);
  // While one window creates the database, all others have to wait for it.
  await other.evaluate(
    () =>
      new Promise((resolve) => {
        const opening = indexedDB.open('vorlix-secure-store', 1);
        opening.onupgradeneeded = () => {
          const keys = opening.result.createObjectStore('keys');
          // An upgrade lasts as long as requests follow each other in its transaction. Each
          // finished count starts the next one, until the title changes.
          const hold = () => {
            if (document.title !== 'released') keys.count().onsuccess = hold;
          };
          hold();
          // Resolves while the upgrade is still held, so the test goes on with a database that
          // doesn't answer.
          resolve(undefined);
        };
        opening.onsuccess = () => opening.result.close();
      }),
  );
  // Loading must come back empty here instead of waiting for the database without end.
  expect(await readAll(page)).toEqual({});
  await store(page, 'user_1', 'one');
  await other.evaluate(() => {
    document.title = 'released';
  });
  await waitForStored(page, 1);
  await page.reload();
  expect(await readAll(page)).toEqual({ user_1: 'one' });
});
