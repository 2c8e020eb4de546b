/*
 * Checks that two windows of one browser agree on accounts and lock when both change them. `here`
 * and `there` are loaded once for all tests, while the stores `mine` and `other` are opened anew
 * for each. A test dispatches in one or both stores and awaits `browser.settle()` before it
 * compares, because the stores share nothing but the browser's storage. Two dispatches with no
 * settle between them stand for changes at the same moment.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { DeviceAccount } from '@/accounts/types';
import type { StoreAccess } from '@/store/state';
import { createSharedBrowser } from '@/testing/sharedBrowser';

/**
 * `browser.read` takes these full keys. A window's own `storage` takes the same keys without
 * `default/`.
 */
const ACCOUNTS = 'default/vorlix-auth-accounts';
const LOCK = 'default/security_data';

const browser = createSharedBrowser();

/** Opens a window of the application, with accounts and lock only. */
async function openWindow() {
  const { modules, inWindow } = await browser.openWindow(async () => ({
    ...(await import('@reduxjs/toolkit')),
    ...(await import('@/accounts/accountGuard')),
    ...(await import('@/accounts/authSlice')),
    ...(await import('@/accounts/resets')),
    ...(await import('./lock/securitySlice')),
    ...(await import('./lock/securitySelectors')),
    ...(await import('./followWindows')),
    ...(await import('@/platform/storage')),
  }));
  const { configureStore, userReducer, securityReducer, followWindows, userActions } = modules;
  // Each call gives a new store that starts from what is stored, like a reload. `followWindows`
  // then stops following for the window's former store, so open a second one only after the first
  // has received its changes.
  const open = () => {
    const created = configureStore({ reducer: { security: securityReducer, user: userReducer } });
    const store = created as unknown as StoreAccess;
    inWindow(() => followWindows(store));
    return store;
  };
  return {
    ...modules,
    open,
    // The password follows from the id: `bob` gets `password of bob`. The constants below and the
    // search for plain passwords in the last test rely on that.
    signIn: (store: StoreAccess, userId: string) =>
      store.dispatch(userActions.registerAuthSession({ userId, password: `password of ${userId}` })),
    isLocked: ({ getState }: StoreAccess) => modules.securitySelectors.isLockShown(getState()),
  };
}

type Window = Awaited<ReturnType<typeof openWindow>>;
let here: Window;
let there: Window;
let mine: StoreAccess;
let other: StoreAccess;

beforeAll(async () => {
  here = await openWindow();
  there = await openWindow();
});
beforeEach(async () => {
  here.storage.clearAll();
  here.storage.set('vorlix-device-id', 'phone');
  await browser.settle();
  mine = here.open();
  here.signIn(mine, 'alice');
  await browser.settle();
  // Opened only after alice is stored, so this window starts on her account and not signed out.
  other = there.open();
});

const listAccounts = ({ getState }: StoreAccess) =>
  getState().user.accounts.map(({ userId, password }) => [userId, password]);
const ALICE = ['alice', 'password of alice'];
const BOB = ['bob', 'password of bob'];
const CAROL = ['carol', 'password of carol'];

test('accounts that two windows add at the same moment both stay, with their passwords', async () => {
  here.signIn(mine, 'bob');
  there.signIn(other, 'carol');
  await browser.settle();
  for (const store of [mine, other, here.open(), there.open()]) {
    // Sorted because the windows may have added the accounts in a different order.
    expect(listAccounts(store).sort()).toEqual([ALICE, BOB, CAROL]);
  }
  // Carol's arrival adds to the list but must not switch the account that this window shows.
  expect(mine.getState().user.activeUserId).toBe('bob');
});

// Alice, then bob, carol and dora, then erin here and finn there make six. Bob's second sign-in
// has to renew his entry, so the count stays at six.
test('of six accounts that two windows have added together, none is lost when its owner signs in again', async () => {
  for (const userId of ['bob', 'carol', 'dora']) here.signIn(mine, userId);
  await browser.settle();
  here.signIn(mine, 'erin');
  there.signIn(other, 'finn');
  await browser.settle();
  here.signIn(mine, 'bob');
  await browser.settle();
  for (const store of [mine, other]) expect(listAccounts(store)).toHaveLength(6);
});

// `other` still shows alice when it sets the xpub, so that change belongs to the very entry being
// removed. It must not bring her back, and `other` has to move on to bob.
test('an account leaves both windows, although the other one changes its entry at the same moment', async () => {
  here.signIn(mine, 'bob');
  await browser.settle();
  here.applyLocalLogout(mine.dispatch, ['alice'], mine);
  other.dispatch(there.userActions.setXpub('xpub'));
  await browser.settle();
  for (const store of [mine, other]) expect(listAccounts(store)).toEqual([BOB]);
  expect(other.getState().user.activeUserId).toBe('bob');
});

// A window that stored its whole lock instead of its own change would undo the other's setting.
// Nor may the new PIN lock a window that is in use on the same account.
test('a PIN set at the same moment as another setting of the lock stays', async () => {
  mine.dispatch(here.securityActions.setPinCode('2468'));
  other.dispatch(there.securityActions.setLockTime('5min'));
  await browser.settle();
  for (const { getState } of [mine, other]) {
    expect(getState().security).toMatchObject({
      pinCode: expect.any(String),
      lockTime: '5min',
      isPinChecked: true,
    });
  }
});

// Nothing settles between the changes and `clean`, so a write that is still under way must not
// land after the removal.
test('accounts and lock that are removed right after a change stay removed', async () => {
  here.signIn(mine, 'bob');
  mine.dispatch(here.securityActions.setPinCode('2468'));
  mine.dispatch(here.userActions.clean());
  await browser.settle();
  expect([browser.read(ACCOUNTS), browser.read(LOCK)]).toEqual([undefined, undefined]);
  expect(listAccounts(other)).toEqual([]);
});

test('a lock that goes with the last account stays away, although another window changes it at that moment', async () => {
  mine.dispatch(here.securityActions.setPinCode('2468'));
  await browser.settle();
  mine.dispatch(here.userActions.clean());
  other.dispatch(there.securityActions.setLockTime('5min'));
  await browser.settle();
  // The store opened last shows that no leftover PIN meets the next person.
  expect([browser.read(LOCK), here.isLocked(here.open())]).toEqual([undefined, false]);
});

test('what is open in a window goes on when another one signs in to the account again', async () => {
  const { isCurrent } = there.guardAccount(other.getState);
  here.signIn(mine, 'alice');
  await browser.settle();
  other.dispatch(there.userActions.setXpub('xpub'));
  await browser.settle();
  expect(isCurrent()).toBe(true);
  expect(mine.getState().user.xpub).toBe('xpub');
  // The counter-check: a sign-in in the window itself does end the guard, so the `true` above is
  // not its only answer.
  there.signIn(other, 'alice');
  expect(isCurrent()).toBe(false);
});

// The spies watch `there` alone, so what `here` stores doesn't count. The steps lead `other`
// through the three outcomes of `follow`: same account, another account, no account.
test('to follow stores nothing', async () => {
  const write = vi.spyOn(there.storage, 'set');
  const remove = vi.spyOn(there.storage, 'remove');
  here.signIn(mine, 'bob');
  mine.dispatch(here.securityActions.setPinCode('2468'));
  await browser.settle();
  here.applyLocalLogout(mine.dispatch, ['alice'], mine);
  await browser.settle();
  expect(other.getState().user.activeUserId).toBe('bob');
  here.applyLocalLogout(mine.dispatch, ['bob'], mine);
  await browser.settle();
  expect(other.getState()).toMatchObject({ user: { accounts: [] }, security: { pinCode: null } });
  expect([write.mock.calls, remove.mock.calls]).toEqual([[], []]);
});

// `mine` already shows bob when alice leaves, so nothing changes on its screen and it stays open.
// `other` showed alice and is moved to bob, so it has to lock.
test('a window whose account has left asks for the PIN before it shows the next one', async () => {
  here.signIn(mine, 'bob');
  mine.dispatch(here.securityActions.setPinCode('2468'));
  await browser.settle();
  expect(there.isLocked(other)).toBe(false);
  here.applyLocalLogout(mine.dispatch, ['alice'], mine);
  await browser.settle();
  expect([here.isLocked(mine), there.isLocked(other)]).toEqual([false, true]);
});

test('a signed-out window shows nobody, and locks as soon as the next person sets a PIN', async () => {
  here.applyLocalLogout(mine.dispatch, ['alice'], mine);
  await browser.settle();
  here.signIn(mine, 'bob');
  await browser.settle();
  expect(other.getState().user).toMatchObject({ activeUserId: null, accounts: [{ userId: 'bob' }] });
  mine.dispatch(here.securityActions.setPinCode('2468'));
  await browser.settle();
  expect(there.isLocked(other)).toBe(true);
  // Once the PIN is entered here, a later change of the lock elsewhere must not ask for it again.
  other.dispatch(there.securityActions.setPinChecked(true));
  mine.dispatch(here.securityActions.setLockTime('5min'));
  await browser.settle();
  expect(there.isLocked(other)).toBe(false);
});

/** The browser empties it in one step. */
function emptyStorage(): void {
  const list = 'vorlix-auth-accounts';
  // The list goes last: when its removal is noticed the other keys are gone too, as after a single
  // step.
  for (const key of here.storage.getAllKeys()) if (key !== list) here.storage.remove(key);
  here.storage.remove(list);
}

test.each([
  ['a damaged list', () => here.storage.set('vorlix-auth-accounts', '[{')],
  ['an empty storage', emptyStorage],
  ['a lock that is removed before the accounts', () => here.storage.remove('security_data')],
])('%s signs nobody out and opens no lock', async (_case, spoil) => {
  mine.dispatch(here.securityActions.setPinCode('2468'));
  await browser.settle();
  // Locked beforehand, so that the last expectation notices if the spoiled storage opens the lock.
  other.dispatch(there.securityActions.setPinChecked(false));
  spoil();
  await browser.settle();
  expect(listAccounts(other)).toEqual([ALICE]);
  expect(there.isLocked(other)).toBe(true);
});

// `other` clears the password it knows, which is the old one. The xpub change makes `mine` store
// its account once more, and the new store then shows what the device kept.
test('a password that another window has replaced is not removed with the old one', async () => {
  mine.dispatch(here.userActions.setPassword('new'));
  other.dispatch(there.userActions.clearPassword());
  await browser.settle();
  mine.dispatch(here.userActions.setXpub('x'));
  await browser.settle();
  expect(listAccounts(here.open())).toEqual([['alice', 'new']]);
});

test('the device holds each account once, without its password', async () => {
  here.signIn(mine, 'bob');
  there.signIn(other, 'bob');
  await browser.settle();
  // A missing list becomes an empty text, on which `JSON.parse` throws, so the test can't pass
  // without stored accounts.
  const stored: DeviceAccount[] = JSON.parse(browser.read(ACCOUNTS) ?? '');
  expect(stored.map(({ userId }) => userId)).toEqual(['alice', 'bob']);
  expect(`${browser.read(ACCOUNTS)}${browser.read(LOCK)}`).not.toContain('password of');
});
