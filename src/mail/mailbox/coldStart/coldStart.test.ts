/*
 * Runs a real store against a local service to check how kept mail is seeded and how neighbouring
 * folders are prefetched. Each test starts with a reset service, an empty device cache and a new
 * store with one account signed in. The helpers read whichever store is current, so a test can
 * replace it to imitate a restart.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisting runs this before the static imports, so the service is already up when the
 * application's modules load.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import { collectMailboxPagerWindowIndices, fetchNeighbours } from './fetchNeighbours';
import { seedFolders, seedShownFolder } from './seedFolders';

let store: ReturnType<typeof createTestStore>;

const signIn = (userId: string) =>
  store.dispatch(userActions.registerAuthSession({ userId, accessToken: `legacy-${userId}` }));
/**
 * Selects from the request cache without starting a request, so it can prove that a page is
 * absent.
 */
const readPage = (mailbox: string) =>
  messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params: '' })(store.getState()).data;
const getListRequests = async () =>
  (await service.log()).filter((line) => line.endsWith('/messages')).map((line) => line.split('/')[3]);

/**
 * `selected` must be among the folders that the service returns for the active account.
 */
async function loadFolders(selected: string) {
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
  const folder = store.getState().mailbox.data.find(({ id }) => id === selected)!;
  store.dispatch(mailboxActions.setSelected(folder));
}

beforeEach(async () => {
  await service.reset();
  folderColdStartCache.clear();
  store = createTestStore();
  signIn('u_alice');
});
afterAll(() => service.close());

// With radius 2, folder 0 yields 0, 1, -1, 2, -2, and dropping the negative places leaves 0, 1, 2.
test.each([
  [3, 7, [3, 4, 2, 5, 1]],
  [0, 7, [0, 1, 2]],
  [6, 7, [6, 5, 4]],
  [7, 7, []],
])('around folder %i of %i the nearest come first', (center, count, places) => {
  expect(collectMailboxPagerWindowIndices(center, count, 2)).toEqual(places);
});

test('mail kept on the device is shown and refreshed, but never replaces an answer of the service', async () => {
  await loadFolders('alice-inbox');
  store.dispatch(fetchNeighbours());
  await expect.poll(() => readPage('alice-drafts')).toBeDefined();

  // The new store has lost its request cache, while the pages kept on the device remain.
  store = createTestStore();
  signIn('u_alice');
  const known = { total: 0, results: [] };
  await store.dispatch(
    messageApi.util.upsertQueryData('getMailboxMessagesPage', { mailbox: 'alice-sent', params: '' }, known),
  );
  store.dispatch(seedShownFolder('u_alice'));
  expect(store.getState().mailbox.selected?.id).toBe('alice-inbox');
  expect(readPage('alice-drafts')).toBeUndefined();
  store.dispatch(seedFolders('u_alice'));
  // Compares identity: seeding must leave the very object that was there before.
  expect(readPage('alice-sent')).toBe(known);
  expect(readPage('alice-drafts')?.results).toHaveLength(4);
  // Only seeded pages are marked. Prefetching skips the open inbox, so no page of it was kept.
  expect(store.getState().message.staleMailboxIds).toEqual(['alice-drafts']);

  await service.reset();
  store.dispatch(fetchNeighbours());
  // Sent has an answer that is not stale and is skipped, while the seeded drafts are asked for
  // again.
  await expect.poll(getListRequests).toEqual(['alice-drafts']);
  expect(store.getState().message.staleMailboxIds).toEqual([]);
});

test('the folders beside the open one are loaded one after another, until another account becomes active', async () => {
  signIn('u_bob');
  switchActiveAccount(store.dispatch, 'u_alice');
  await loadFolders('alice-drafts');
  await service.dev('POST', '/rules', { path: '/alice-sent/messages', hold: true });
  store.dispatch(fetchNeighbours());
  // The held answer keeps the loop at its second request, so no further folder follows yet.
  await expect.poll(getListRequests).toEqual(['alice-junk', 'alice-sent']);

  switchActiveAccount(store.dispatch, 'u_bob');
  await service.dev('DELETE', '/rules');
  await loadFolders('bob-inbox');
  store.dispatch(fetchNeighbours());
  // Releasing the held answer resumes the first loop, which then finds another account active and
  // ends.
  await expect.poll(getListRequests).toEqual(['alice-junk', 'alice-sent', 'bob-sent', 'bob-drafts']);
});
