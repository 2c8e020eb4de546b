/*
 * Runs the folder changes against a local service and checks both the result they resolve to and
 * the folders left in the store. Each test starts with a reset service and a new store that is
 * signed in and has its folders loaded. Rules sent to the service make it lose an answer, which
 * shows how a change is settled when its outcome is unclear.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { createFolder, deleteFolder, renameFolder } from './folderChanges';
import { saveFolderOrder } from './saveFolderOrder';

let store: ReturnType<typeof createTestStore>;

/**
 * Used with toMatchObject, so further fields in the result don't matter.
 */
const DONE = { kind: 'done' };
const getFolderIds = () => store.getState().mailbox.data.map(({ id }) => id);
const getSelected = () => store.getState().mailbox.selected?.id;
/**
 * The folder must be in the loaded list; the assertion hides a missing one from the type checker
 * only.
 */
function select(id: string) {
  const folder = store.getState().mailbox.data.find((mailbox) => mailbox.id === id)!;
  store.dispatch(mailboxActions.setSelected(folder));
}

// The order counts: the data is reset first, and the session is registered before the folders are
// requested for it.
beforeEach(async () => {
  await service.reset();
  store = createTestStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
});
afterAll(() => service.close());

test.each([
  ['an empty folder on screen gives way to the inbox', 'alice-later', undefined, 'alice-inbox'],
  ['a folder on screen gives way to where its mail goes', 'alice-travel', 'alice-receipts', 'alice-receipts'],
])('%s', async (_name, id, moveTo, next) => {
  select(id);
  expect(await store.dispatch(deleteFolder(id, moveTo))).toMatchObject(DONE);
  expect(getSelected()).toBe(next);
  expect(getFolderIds()).not.toContain(id);
});

// The deletion isn't awaited until the second selection is made. deleteFolder reads the selection
// only when it is done, finds another id there and leaves it alone.
test('a user who opens another folder during the deletion stays there', async () => {
  select('alice-later');
  const deletion = store.dispatch(deleteFolder('alice-later'));
  select('alice-sent');
  await deletion;
  expect(getSelected()).toBe('alice-sent');
});

test('a folder that holds mail is not deleted, and the refusal says why', async () => {
  select('alice-travel');
  expect(await store.dispatch(deleteFolder('alice-travel'))).toMatchObject({
    error: { data: { code: 'MailboxNotEmpty' } },
  });
  expect(getSelected()).toBe('alice-travel');
  expect(getFolderIds()).toContain('alice-travel');
});

// The first store still lists the folder that the other one deleted. Both calls meet a 404, and
// the list loaded afterwards decides: alice-travel is still in it, so that deletion failed, while
// alice-later is missing, which is what its deletion wanted.
test('a folder that another device has deleted is gone, and a chosen one that is gone is a failure', async () => {
  const elsewhere = createTestStore();
  elsewhere.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  await elsewhere.dispatch(deleteFolder('alice-later'));
  expect(await store.dispatch(deleteFolder('alice-travel', 'alice-later'))).toMatchObject({
    error: { status: 404 },
  });
  expect(await store.dispatch(deleteFolder('alice-later'))).toMatchObject(DONE);
  expect(getFolderIds()).not.toContain('alice-later');
});

/**
 * Skips the five system folders at the head of the list.
 */
const getNames = () =>
  store
    .getState()
    .mailbox.data.slice(5)
    .map(({ path }) => path);

test.each([
  ['created', () => createFolder('Letters'), ['Receipts', 'Travel', 'Later', 'Letters']],
  ['renamed', () => renameFolder('alice-travel', 'Letters'), ['Receipts', 'Letters', 'Later']],
  ['deleted', () => deleteFolder('alice-later'), ['Receipts', 'Travel']],
])(
  'after a lost answer a folder counts as %s only if the service has it so',
  async (_name, change, names) => {
    const before = getNames();
    // The rule applies to one request only, so the change loses its answer but the reading of the
    // folders that follows gets through.
    const lost = { path: '^/v1/mailboxes', times: 1, drop: true };
    await service.dev('POST', '/rules', lost);
    expect(await store.dispatch(change())).toMatchObject({ error: { status: 'FETCH_ERROR' } });
    expect(getNames()).toEqual(before);
    // With `after` the service carries out the request before the answer is lost. The same change
    // can be sent again because the first attempt left nothing behind.
    await service.dev('POST', '/rules', { ...lost, after: true });
    expect(await store.dispatch(change())).toMatchObject(DONE);
    expect(getNames()).toEqual(names);
  },
);

test('a new order stays after a lost answer only if the service has saved it', async () => {
  // Loads the profile first, since the order is kept there and showOrder updates its positions
  // only when a profile is present.
  await store.dispatch(userApi.endpoints.getProfile.initiate(undefined, { subscribe: false }));
  const lost = { method: 'PATCH', path: '/users/profile', times: 1, drop: true };
  // Copied before reversing, because reverse changes the array in place.
  const wished = [...getFolderIds()].reverse();
  const before = getFolderIds();
  await service.dev('POST', '/rules', lost);
  expect(await store.dispatch(saveFolderOrder(wished))).toMatchObject({ kind: 'failed' });
  // The order was shown at once, so equality here proves that it was taken back.
  expect(getFolderIds()).toEqual(before);
  await service.dev('POST', '/rules', { ...lost, after: true });
  expect(await store.dispatch(saveFolderOrder(wished))).toMatchObject(DONE);
  expect(getFolderIds()).toEqual(wished);
});
