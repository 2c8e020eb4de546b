/*
 * Runs an account's life, from sign-in over PIN and switch to the last logout, on a simulated disk
 * and checks what a sudden kill would leave behind. Both storage modules are replaced by the one
 * `disk`, so the writes of either land in a single log, in order. For each step the test takes the
 * log, rebuilds the disk with only the first 0, 1, 2 and more of those writes, and lets
 * `findFaults` start the application on it. The steps build on each other, so their order matters.
 */
import { expect, test, vi } from 'vitest';

/** What stays on the device when the application is killed, with every write recorded. */
const disk = vi.hoisted(() => {
  const values = new Map<string, unknown>();
  let writes: [key: string, value: unknown][] = [];
  const write = (key: string, value: unknown) => {
    writes.push([key, value]);
    // Writing `undefined` stands for a removal, so removals are kill points in the log too.
    if (value === undefined) values.delete(key);
    else values.set(key, value);
  };
  return {
    values,
    write,
    list: (folder: string) =>
      [...values.keys()].filter((key) => key.startsWith(folder)).map((key) => key.slice(folder.length)),
    // Hands over the log and empties it in place, so a second call returns only what was written
    // since.
    takeWrites: () => writes.splice(0),
    // Rebuilds the disk as it was after the writes in `done`. Clearing first drops whatever a
    // trial start wrote, and the log ends empty because the replay itself goes through `write`.
    restore: (before: Map<string, unknown>, done: typeof writes) => {
      values.clear();
      for (const [key, value] of before) values.set(key, value);
      for (const [key, value] of done) write(key, value);
      writes = [];
    },
  };
});
vi.mock('@/platform/keyValueStore', () => ({
  openKeyValueStore: (name: string) => {
    const read = (key: string) => disk.values.get(`${name}/${key}`);
    const remove = (key: string) => disk.write(`${name}/${key}`, undefined);
    const getAllKeys = () => disk.list(`${name}/`);
    return {
      getString: read,
      getNumber: read,
      getBoolean: read,
      getAllKeys,
      remove,
      size: 0,
      trim: () => {},
      set: (key: string, value: unknown) => disk.write(`${name}/${key}`, value),
      clearAll: () => getAllKeys().forEach(remove),
    };
  },
}));
vi.mock('@/platform/secureStore', () => ({
  getSecureItem: (key: string) => disk.values.get(`secure/${key}`),
  getSecureKeys: () => disk.list('secure/'),
  setSecureItem: (key: string, value: string) => disk.write(`secure/${key}`, value),
  removeSecureItem: (key: string) => disk.write(`secure/${key}`, undefined),
}));

import { userActions } from '@/accounts/authSlice';
import { getDeviceId } from '@/accounts/pushRegistration';
import { applyLocalLogout, switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { StoreAccess } from '@/store/state';
import { securityActions } from '../lock/securitySlice';
import { finishLogouts } from './deviceLogout';
import { noteLogout } from './untoldLogouts';

function start(): StoreAccess {
  const store = createTestStore() as unknown as StoreAccess;
  // Comes before anything reads the state, so a logout that was cut off is completed first and its
  // remains don't count as faults.
  store.dispatch(finishLogouts());
  return store;
}

const signIn = (userId: string) => (store: StoreAccess) => {
  const session = { userId, encryptedSeedPhrase: `phrase of ${userId}`, password: `password of ${userId}` };
  store.dispatch(userActions.registerAuthSession(session));
  folderColdStartCache.putMailboxes(userId, [
    { id: 'inbox', name: 'INBOX', path: 'INBOX', total: 1, unseen: 1 },
  ]);
};
const logOut = (userId: string) => (store: StoreAccess) => {
  // Same order as in `prepareLogout`: the note is on the disk before any data goes, so a start
  // after a kill midway can finish the logout.
  noteLogout(userId, false);
  applyLocalLogout(store.dispatch, [userId], store);
};

/** Starts the application and lists what is wrong with the data that it finds. */
function findFaults(isLockWanted: boolean): string[] {
  const { user, security } = start().getState();
  const userIds = user.accounts.map(({ userId }) => userId);
  const keys = [...disk.values.keys()].filter((key) => !/device-id|untold-logouts/.test(key));
  // Only one of the two groups matches, and `join` turns the other into an empty string:
  // `secure/account:bob` gives `bob`.
  const ownerOf = (key: string) => /^secure\/account:(.*)|mailboxes-v1:(.*)/.exec(key)?.slice(1).join('');
  // A key that names no owner is put down to the first account. Without accounts it falls back to
  // an empty id, which matches nobody, so any such key left after the last logout is a fault.
  const strange = keys.filter((key) => !userIds.includes(ownerOf(key) ?? userIds[0] ?? ''));
  const faults = strange.map((key) => `${key} belongs to no account`);
  if (userIds.length > 0 && !user.activeUserId) faults.push('no account is on screen');
  if (userIds.length > 0 && isLockWanted && !security.pinCode) faults.push('the lock is gone');
  return faults;
}

test('wherever the application is killed, the next start finds whole accounts behind their lock, or nothing', async () => {
  await getDeviceId();
  const steps: [name: string, isLocked: boolean, step: (store: StoreAccess) => unknown][] = [
    ['signing in', false, signIn('alice')],
    ['choosing a PIN', false, ({ dispatch }) => dispatch(securityActions.setPinCode('4071'))],
    ['adding an account', true, signIn('bob')],
    ['switching', true, ({ dispatch }) => switchActiveAccount(dispatch, 'alice')],
    ['logging out', true, logOut('alice')],
    ['logging out the last one', true, logOut('bob')],
  ];
  for (const [name, isLocked, step] of steps) {
    const store = start();
    const before = new Map(disk.values);
    disk.takeWrites();
    step(store);
    const writes = disk.takeWrites();
    // Without writes the loop below would only try the untouched disk and prove nothing about the
    // step.
    expect(writes, name).not.toEqual([]);
    // Both ends are included: 0 is a kill before the first write, `writes.length` one after the
    // last.
    for (let count = 0; count <= writes.length; count += 1) {
      disk.restore(before, writes.slice(0, count));
      expect(findFaults(isLocked), `${name}, killed after ${writes[count - 1]?.[0]}`).toEqual([]);
    }
    // The trial starts may have written too, so the next step gets the disk as this step alone
    // left it.
    disk.restore(before, writes);
  }
});
