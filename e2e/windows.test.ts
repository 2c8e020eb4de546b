/*
 * These tests call the storage, lock and messaging modules directly in real browser windows,
 * without the application's screens. The served page offers the modules as globals, and
 * `openWindows` opens it several times in one browser context, because only such windows share
 * their storage. What must last from one `evaluate` call to the next is held in `kept`, separately
 * in each window.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPage } from './browser';
import { servePage } from './modulePage';

/**
 * These declarations only give types to code that runs inside `evaluate`. The values exist in the
 * page, not in the test's own process.
 */
declare const recordStore: typeof import('@/platform/recordStore');
declare const sharedValues: typeof import('@/platform/sharedValues');
declare const windowLocks: typeof import('@/platform/windowLocks');
/** The variables that the tests keep in the page. */
declare const kept: { lock?: import('@/platform/windowLocks').WindowLock; heard: string[] };

const site = servePage('recordStore', 'sharedValues', 'windowLocks');

async function openWindows(count: number): Promise<Page[]> {
  const first = await openPage(site.address);
  const pages = [first];
  while (pages.length < count) {
    const page = await first.context().newPage();
    await page.goto(site.address);
    pages.push(page);
  }
  // Runs after the pages have loaded, since loading a page again discards its globals. `void`
  // keeps `evaluate` from trying to send the global object back.
  for (const page of pages)
    await page.evaluate(() => void Object.assign(globalThis, { kept: { heard: [] } }));
  return pages;
}

const readAll = (page: Page) =>
  page.evaluate(async () => Object.fromEntries(await recordStore.openRecordStore('letters').readAll()));

test('all windows share records of many megabytes, which stay after a restart, and the last write counts', async () => {
  const [first, second] = (await openWindows(2)) as [Page, Page];
  await first.evaluate(async () => {
    const store = recordStore.openRecordStore('letters');
    await store.write('gone', 'x');
    // The two writes are deliberately not awaited: the later one must win although the first may
    // still be running. With "é" taking two bytes, the text comes to about 24 million bytes.
    void store.write('photo', 'early');
    void store.write('photo', 'é'.repeat(12_000_000));
    await store.remove('gone');
  });
  await first.close();
  // Only the length crosses from the page to the test. If "early" had won, it would be 5.
  expect(
    await second.evaluate(async () => (await recordStore.openRecordStore('letters').read('photo'))?.length),
  ).toBe(12_000_000);
  await second.evaluate(() => recordStore.openRecordStore('letters').write('photo', 'small'));
  await second.reload();
  expect(await readAll(second)).toEqual({ photo: 'small' });
});

test('a lock is in one window at a time, moves when it is wanted, and is free when its window dies', async () => {
  const [first, second, third] = (await openWindows(3)) as [Page, Page, Page];
  /** Takes the lock, and releases it as soon as another window wants it. */
  const take = (page: Page) =>
    page.evaluate(async () => {
      const onWanted = () => {
        kept.heard.push('wanted');
        kept.lock?.release();
      };
      kept.lock = await windowLocks.takeLock('letter', { onWanted });
    });
  // The comparison with null is made in the page, so that only a boolean has to be sent back. A
  // successful try leaves the lock with that window.
  const tryIt = (page: Page) =>
    page.evaluate(async () => (await windowLocks.tryLock('letter', { onWanted: () => {} })) !== null);

  await take(first);
  expect(await tryIt(second)).toBe(false);
  // A mere try must not disturb the holder, unlike `takeLock` in the next step.
  expect(await first.evaluate(() => kept.heard)).toEqual([]);
  // Both calls can finish only if the lock is passed on: the first window releases it to one of
  // the two, which in turn releases it to the other.
  await Promise.all([take(second), take(third)]);
  expect(await first.evaluate(() => kept.heard)).toEqual(['wanted']);
  expect([await tryIt(first)]).toEqual([false]);
  await second.close();
  await third.close();
  await expect.poll(() => tryIt(first)).toBe(true);
});

test('windows hear each other, and not themselves', async () => {
  const [first, second] = (await openWindows(2)) as [Page, Page];
  for (const page of [first, second]) {
    await page.evaluate(() => void windowLocks.listenToWindows('letters', (text) => kept.heard.push(text)));
  }
  await first.evaluate(() => windowLocks.tellWindows('letters', 'changed'));
  // Once the second window has heard the message, the first window's empty list can be checked.
  await second.waitForFunction(() => kept.heard.length > 0);
  expect([await first.evaluate(() => kept.heard), await second.evaluate(() => kept.heard)]).toEqual([
    [],
    ['changed'],
  ]);
});

test('of two windows that change a value at the same moment, neither loses its change', async () => {
  const pages = await openWindows(2);
  const count = 20;
  // The half second gives both windows time to get ready. Round 0 starts at this moment and round
  // 19 is due 3.8 seconds later.
  const begin = Date.now() + 500;
  /** Adds the window's name to one list after another. All windows do it in the same milliseconds. */
  const writeTogether = (page: Page, name: string) =>
    page.evaluate(
      async ([owner, start, lists]) => {
        for (let index = 0; index < lists; index++) {
          const key = `default/${index}`;
          const moment = start + index * 200;
          // A timer is too coarse to bring two windows together, so it ends 5 ms early and the
          // empty loop waits out the rest.
          await new Promise((resolve) => setTimeout(resolve, moment - 5 - Date.now()));
          while (Date.now() < moment);
          // Reading, adding and writing back is where a change can get lost: if both windows read
          // an empty list, the later write would erase the other's name. The set keeps a name
          // single even if this function should run twice.
          sharedValues.writeBesideOthers(key, () => {
            const names = new Set(JSON.parse(localStorage.getItem(key) ?? '[]'));
            localStorage.setItem(key, JSON.stringify([...names.add(owner)]));
          });
        }
      },
      [name, begin, count] as const,
    );
  await Promise.all(pages.map((page, index) => writeTogether(page, `window ${index}`)));
  // A list is complete when it holds both names. All 20 must become so, as seen from each window.
  const countComplete = (page: Page) =>
    page.evaluate(() => Object.values(localStorage).filter((names) => JSON.parse(names).length === 2).length);
  for (const page of pages) await expect.poll(() => countComplete(page)).toBe(count);
});
