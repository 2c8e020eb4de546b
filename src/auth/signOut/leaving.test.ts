/*
 * Checks what remains in the store, in the device's caches and at the service when an account is
 * switched, dropped or logged out. Each test starts with the accounts `a`, `b` and `c`, of which
 * `a` is active with a loaded inbox. Requests go to a scripted service that records them and
 * answers through `service.answer`, which a test replaces to fail, stall or act in the middle of a
 * logout. Departures are collected in one array by a listener that lasts for the whole run.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { type AccountDeparture, onAccountDeparture } from '@/accounts/accountDeparture';
import { type AuthSession, userActions } from '@/accounts/authSlice';
import { setSyncedDeviceRegistration } from '@/accounts/pushRegistration';
import { adoptAccount, applyLocalLogout, switchActiveAccount } from '@/accounts/resets';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import type { MailboxRecord } from '@/mail/folders/types';
import { messageActions } from '@/mail/lists/messageSlice';
import { composerActions } from '@/mail/people/suggestionsSlice';
import { storage } from '@/platform/storage';
import type { StoreAccess } from '@/store/state';
import { uiActions } from '@/ui/uiSlice';
import type { SessionRecord } from '../activeSessions/types';
import { securityActions } from '../lock/securitySlice';
import { settingsActions } from '../settingsSlice';
import { userApi } from '../userApi';
import {
  dropResetAccount,
  findResetAccount,
  finishLogouts,
  logoutInactiveAccount,
  pauseResetAccountPush,
} from './deviceLogout';
import { applyLocalSessions } from './localSessions';

const inbox: MailboxRecord = { id: 'inbox', name: 'INBOX', path: 'INBOX', total: 1, unseen: 1 };
const departures: AccountDeparture[] = [];
let store: StoreAccess;

const user = () => store.getState().user;
const userIds = () => user().accounts.map((account) => account.userId);
/**
 * Registers the session directly in the store, without a request. `more` comes last, so it can
 * also blank the address.
 */
const signIn = (userId: string, more: Partial<AuthSession> = {}) =>
  store.dispatch(
    userActions.registerAuthSession({ userId, mainAddress: `${userId}@vorlix.example`, ...more }),
  );

beforeEach(() => {
  storage.clearAll();
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  for (const userId of ['a', 'b', 'c']) {
    signIn(userId);
    folderColdStartCache.putMailboxes(userId, [inbox]);
  }
  // The tests count on `a` being on screen, whichever account the sign-ins above left active.
  store.dispatch(userActions.switchAccount('a'));
  store.dispatch(mailboxActions.setData([inbox]));
  // Makes the push token known, so that turning push messages off has a token to send. The logout
  // test finds it again in the request's body.
  setSyncedDeviceRegistration('push-token', true, 'a');
  // Emptied last, so that nothing from the preparation counts. The array itself must stay, as the
  // listener holds on to it.
  departures.length = 0;
  service.requests.length = 0;
  service.answer = () => ({});
});
// Registered once: inside `beforeEach` another listener would be added for each test, and one
// departure would be recorded several times.
onAccountDeparture((departure) => departures.push(departure));
afterAll(() => service.close());

test('a switch leaves nothing of the old account in the store, and its caches on the device', () => {
  // The slices of a fresh store serve as the expected values, so the switch must bring these back
  // to their initial state.
  const { message, mailbox, alias, composer, settings } = createTestStore().getState();
  store.dispatch(messageActions.setSearch('rent'));
  store.dispatch(aliasActions.setCurrentHmmCount(3));
  store.dispatch(composerActions.setSuggestions([{ name: 'Dana', address: 'dana@shop.example' }]));
  store.dispatch(settingsActions.setSessions([{ id: 's1' } as SessionRecord]));
  store.dispatch(uiActions.setHapticsEnabled(false));
  switchActiveAccount(store.dispatch, 'b');
  expect(user()).toMatchObject({ activeUserId: 'b', data: null, isLoading: true });
  expect(store.getState()).toMatchObject({ message, mailbox, alias, composer, settings });
  // Haptics are a setting of the device, not of an account, so the switch keeps them.
  expect(store.getState().ui.hapticsEnabled).toBe(false);
  expect(folderColdStartCache.getMailboxes('a')).toEqual([inbox]);
});

describe('an account that the service names', () => {
  test('does not replace the active account', () => {
    expect(adoptAccount(store, 'b')).toBe(false);
    expect(user().activeUserId).toBe('a');
  });

  test('keeps the loaded data if the session had no user id before', () => {
    // A session whose user id isn't known yet. Adopting `d` gives it the id and must not be
    // treated as a switch, which would empty the mailboxes.
    signIn('', { mainAddress: undefined, accessToken: 'tk' });
    store.dispatch(mailboxActions.setData([inbox]));
    adoptAccount(store, 'd');
    expect(user()).toMatchObject({ activeUserId: 'd', token: 'tk' });
    expect(store.getState().mailbox.data).toEqual([inbox]);
  });

  test('in a profile of another account leaves the active one without it', async () => {
    // The active account `a` asks, but the profile that comes back is that of `b`. It must neither
    // be stored as the data of `a` nor make `b` active.
    service.answer = () => ({ body: { id: 'b', name: 'B', mailboxPositions: [] } });
    await store.dispatch(userApi.endpoints.getProfile.initiate());
    expect(user()).toMatchObject({ activeUserId: 'a', data: null });
    expect(store.getState().mailbox.data).toEqual([inbox]);
  });
});

test('accounts that the service no longer lists leave with their mail; an answer without a list changes nothing', () => {
  const { accounts } = user();
  // No list means no knowledge, so even the accounts that were there when asking stay.
  applyLocalSessions(store, undefined, accounts);
  expect(userIds()).toEqual(['a', 'b', 'c']);
  const session = {
    userId: 'b',
    fullName: 'B',
    mainAddress: '',
    isEnterprise: false,
    unreadMessagesCount: 1,
  };
  // The list names only `b`. The active account `a` is missing from it as well, yet stays; `c`
  // goes, together with its cached mailboxes.
  applyLocalSessions(store, [session], accounts);
  expect(userIds()).toEqual(['a', 'b']);
  expect(folderColdStartCache.getMailboxes('c')).toBeNull();
  expect(folderColdStartCache.getMailboxes('b')).toEqual([inbox]);
  // Listeners then remove the notifications of the account's mail.
  expect(departures).toEqual(['inactive']);
});

describe('a local logout', () => {
  test('of the active account shows the one that was added next', () => {
    // The empty id beside `a` must have no effect on the result.
    const result = applyLocalLogout(store.dispatch, ['a', ''], store);
    expect(result).toEqual({ loggedOutCompletely: false, switchedAccount: true });
    expect(user()).toMatchObject({ activeUserId: 'b', data: null });
    // The loaded inbox belonged to `a` and must not show up under `b`.
    expect(store.getState().mailbox.data).toEqual([]);
    expect(folderColdStartCache.getMailboxes('a')).toBeNull();
    expect(departures).toEqual(['active']);
  });

  test('of another account does not change the active one', () => {
    const result = applyLocalLogout(store.dispatch, ['c'], store);
    expect(result).toEqual({ loggedOutCompletely: false, switchedAccount: false });
    expect(userIds()).toEqual(['a', 'b']);
    expect(store.getState().mailbox.data).toEqual([inbox]);
    expect(departures).toEqual(['inactive']);
  });

  test('of all accounts also removes the lock and the stored mail', () => {
    store.dispatch(securityActions.setPinCode('4071'));
    const result = applyLocalLogout(store.dispatch, ['a', 'b', 'c'], store);
    expect(result).toEqual({ loggedOutCompletely: true, switchedAccount: false });
    expect(store.getState().security.pinCode).toBeNull();
    // With the last account, nothing at all may stay in this storage, unlike after the logouts
    // above, where the other accounts keep their caches.
    expect(storage.getAllKeys()).toEqual([]);
    expect(folderColdStartCache.getMailboxes('b')).toBeNull();
    // A single departure is announced for all three, and `last` takes the place of `active`.
    expect(departures).toEqual(['last']);
  });
});

describe('logging out an account that is not on screen', () => {
  const logOut = (userId: string) => store.dispatch(logoutInactiveAccount(userId));

  test('tells the service in its name, and leaves the active one alone', async () => {
    await logOut('b');
    // The order matters: the session is renewed first, as that of a background account has often
    // expired, and the push messages are turned off while it still exists, before the logout ends
    // it.
    expect(service.log()).toEqual(['POST /v1/auth/refresh', 'PUT /v1/users/devices', 'POST /v1/auth/logout']);
    expect(service.requests.map(({ headers }) => headers['x-user-id'])).toEqual(['b', 'b', 'b']);
    expect(JSON.parse(service.requests[1]?.body ?? '')).toMatchObject({
      token: 'push-token',
      platform: 'android',
      notifications: { enabled: false },
    });
    expect(userIds()).toEqual(['a', 'c']);
    // `a` is on screen, so `logoutInactiveAccount` returns without doing anything.
    await logOut('a');
    expect(userIds()).toEqual(['a', 'c']);
  });

  test('works without a network, and with an expired session', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    // The connection breaks with each request, but `b` has to leave the device all the same.
    service.answer = () => ({ drop: true });
    await logOut('b');
    service.requests.length = 0;
    service.answer = () => ({ status: 401 });
    await logOut('c');
    // Once the renewal is refused, there is no session left to speak for, so neither the push
    // request nor the logout follows.
    expect(service.log()).toEqual(['POST /v1/auth/refresh']);
    expect(userIds()).toEqual(['a']);
    vi.restoreAllMocks();
  });

  test('does not wait for a dead network', async () => {
    // A placeholder until the first request arrives and puts its resolver here.
    let answer = (_answer: object) => {};
    service.answer = () =>
      new Promise((resolve) => {
        answer = resolve;
      });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const leaving = logOut('b');
    // Passes the time limit around `endSession`, so the logout goes on although the service hasn't
    // answered.
    await vi.advanceTimersByTimeAsync(3000);
    await leaving;
    vi.useRealTimers();
    expect(userIds()).toEqual(['a', 'c']);

    service.answer = () => ({});
    // `answer` can release the request only after it has reached the service, so the test waits
    // for it here.
    await expect.poll(() => service.requests).toHaveLength(1);
    answer({});
    // The time limit ends only the waiting. The work behind it carries on and still tells the
    // service after `b` has left the device.
    await expect.poll(service.log).toContain('POST /v1/auth/logout');
  });

  test('keeps a session that has begun meanwhile', async () => {
    service.answer = ({ url }) => {
      if (!url.endsWith('/refresh')) return {};
      // The next reading of the clock is far in the future, so the new session can't carry the
      // same time as the one being ended, even if both begin within a millisecond.
      vi.spyOn(Date, 'now').mockReturnValueOnce(9e12);
      signIn('b');
      return {};
    };
    await logOut('b');
    // Push request and logout are left out, because they would now hit the new session of `b`.
    expect(service.log()).toEqual(['POST /v1/auth/refresh']);
    expect(userIds()).toEqual(['a', 'b', 'c']);
    // The note that `prepareLogout` wrote must be void by now, or the next start would remove the
    // new session.
    store.dispatch(finishLogouts());
    expect(userIds()).toEqual(['a', 'b', 'c']);
  });
});

describe('after a password reset', () => {
  test.each([
    [{ userId: 'b', username: 'a' }, 'b'],
    [{ userId: '', username: 'c' }, 'c'],
    [{ userId: '', username: 'member' }, undefined],
    [{ userId: '', username: '' }, undefined],
    [{ userId: 'stranger', username: 'a' }, undefined],
  ])('%j is the account %s', (ref, userId) => {
    // The search for `member` skips `m` and goes on to `n`, so it also has to cope with an account
    // without an address.
    const accounts = [
      ...user().accounts,
      { userId: 'm', isEnterpriseUser: true, addedAt: 9, mainAddress: 'member@vorlix.example' },
      { userId: 'n', isEnterpriseUser: false, addedAt: 9 },
    ];
    expect(findResetAccount(accounts, ref)?.userId).toBe(userId);
  });

  test('push messages are turned on again only after the request that turned them off', async () => {
    let finishPause = () => {};
    const paused = new Promise<void>((resolve) => {
      finishPause = resolve;
    });
    service.answer = async () => {
      // Holds back only the first request, the one that turns push messages off.
      if (service.requests.length === 1) await paused;
      return {};
    };
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const pausing = store.dispatch(pauseResetAccountPush({ userId: 'b', username: '' }));
    // The pause stops waiting at its time limit and hands over `resume` while the "off" request is
    // still open.
    await vi.advanceTimersByTimeAsync(3000);
    const resume = await pausing;
    vi.useRealTimers();

    resume();
    // `resume` has been called, but its request has to queue behind the open one, so the service
    // knows of one request only.
    await expect.poll(() => service.requests).toHaveLength(1);
    finishPause();
    await expect.poll(() => service.requests).toHaveLength(2);
    const enabled = service.requests.map(({ body }) => JSON.parse(body).notifications.enabled);
    expect(enabled).toEqual([false, true]);
  });

  test('the account leaves the device, and its session ends with it', async () => {
    const drop = (userId: string) => store.dispatch(dropResetAccount({ userId, username: '' }));
    // The order produces each outcome once: `x` is unknown, `b` is in the background, `a` is on
    // screen with `c` left to take over, and `c` is the last.
    expect(['x', 'b', 'a', 'c'].map(drop)).toEqual(['not-on-device', 'removed', 'switched', 'signed-out']);
    const getLogouts = () => service.requests.filter(({ url }) => url.endsWith('/v1/auth/logout'));
    // `dropResetAccount` doesn't wait for the service, hence the polling. Three logouts are due,
    // as the unknown `x` causes none.
    await expect.poll(getLogouts).toHaveLength(3);
  });
});
