/*
 * Runs logouts of a test store against a scripted service and checks which requests go out, in
 * which order, and what is left on the device. Each test signs accounts in, sets `service.answer`
 * to play a healthy, refusing or silent service, logs out, and compares the recorded requests, the
 * store, the stored untold logouts and the announced departures. The account signed in last is the
 * active one. Storage, store, answer and records are reset before each test, but modules and what
 * is registered with them are shared by the whole file.
 */
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is already listening when the
 * modules under test load. That is also why its helper is imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { type AccountDeparture, onAccountDeparture } from '@/accounts/accountDeparture';
import { followStored } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import {
  getDeviceId,
  getSyncedDeviceRegistration,
  rememberPushToken,
  setSyncedDeviceRegistration,
} from '@/accounts/pushRegistration';
import { switchActiveAccount } from '@/accounts/resets';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { storage } from '@/platform/storage';
import type { StoreAccess } from '@/store/state';
import { userApi } from '../userApi';
import { finishLogouts } from './deviceLogout';
import { logoutActiveAccount } from './logout';
import { tellUntoldLogouts } from './tellLogout';
import { finishBeforeLogout, keepBeyondLogout } from './unfinishedWork';
import { readUntoldLogouts } from './untoldLogouts';

const departures: AccountDeparture[] = [];
let store: StoreAccess;

const logOut = () => store.dispatch(logoutActiveAccount());
const signIn = (userId: string, accessToken?: string) =>
  store.dispatch(userActions.registerAuthSession({ userId, accessToken }));
/**
 * The `x-user-id` header tells for which account a request was sent, which matters once two
 * accounts are signed in.
 */
const getSenders = () =>
  service.requests.map(({ method, url, headers }) => [method, url, headers['x-user-id']]);

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A new store takes over the accounts in storage, as the test of the next start relies on.
  // Storage therefore has to be emptied before the store is created.
  storage.clearAll();
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  // Gives every test a synced registration to begin with. Otherwise the null expected after a
  // logout would prove nothing.
  setSyncedDeviceRegistration('push-token', true, 'a');
  // Emptied in place, because the listener below is registered once and keeps pushing to this same
  // array.
  departures.length = 0;
  service.requests.length = 0;
  service.answer = () => ({});
});
onAccountDeparture((departure) => departures.push(departure));
afterAll(() => {
  vi.restoreAllMocks();
  service.close();
});

test('the service is told, then the next account is shown', async () => {
  signIn('b');
  signIn('a');
  await logOut();
  expect(getSenders()).toEqual([
    ['PUT', '/v1/users/devices', 'a'],
    ['POST', '/v1/auth/logout', 'a'],
  ]);
  expect(JSON.parse(service.requests[1]?.body ?? '')).toEqual({ sessions: [] });
  expect(store.getState().user.activeUserId).toBe('b');
  expect(getSyncedDeviceRegistration()).toBeNull();
  // Another account remains here, hence 'active'. The tests below get 'last' when none remains,
  // and 'everyone' for a session without a user id.
  expect(departures).toEqual(['active']);
});

test('a session that has run out is renewed, so that no message comes after the logout', async () => {
  signIn('a');
  let isValid = false;
  // Everything gets a 401 until the refresh is requested. The flag is set before the status is
  // chosen, so the refresh itself already gets a 200.
  service.answer = ({ url }) => {
    isValid ||= url === '/v1/auth/refresh';
    return { status: isValid ? 200 : 401 };
  };
  await logOut();
  const [device, refresh] = ['PUT /v1/users/devices', 'POST /v1/auth/refresh'];
  // The device request fails with 401, is repeated after the refresh, and only then does the
  // logout go out, once.
  expect(service.log()).toEqual([device, refresh, device, 'POST /v1/auth/logout']);
});

test('a second tap logs out no other account and sends nothing', async () => {
  signIn('b');
  signIn('a');
  // The second call finds the first one in `leaving` with the same session and gets its promise.
  // Two separate runs would send four requests.
  await Promise.all([logOut(), logOut()]);
  expect(getSenders()).toHaveLength(2);
  expect(store.getState().user.accounts).toMatchObject([{ userId: 'b' }]);
});

test.each([
  ['cannot be reached', { drop: true }],
  ['refuses everything', { status: 401 }],
])('an account leaves, and is not reported as signed out, when the service %s', async (_case, answer) => {
  const report = vi.fn();
  // `onSessionLoss` returns the function that unregisters the listener, so `report` doesn't
  // outlive this test.
  onTestFinished(onSessionLoss(report));
  signIn('a');
  service.answer = () => answer;
  await logOut();
  expect(service.log()).toContain('POST /v1/auth/logout');
  expect(store.getState().user).toMatchObject({ accounts: [], activeUserId: null });
  expect(departures).toEqual(['last']);
  expect(report).not.toHaveBeenCalled();
});

test('a logout without a network is reported later, and the account does not return', async () => {
  signIn('b');
  signIn('a');
  service.answer = () => ({ drop: true });
  await logOut();

  // The service still lists 'a', because the logout never reached it.
  const sessions = ['a', 'b'].map((userId) => ({ userId, isEnterprise: false }));
  service.answer = ({ url }) => ({ body: url === '/v1/auth/local-sessions' ? { sessions } : {} });
  service.requests.length = 0;
  const list = () => store.dispatch(userApi.endpoints.getLocalSessions.initiate(undefined, ASK_SERVICE));
  await list();
  // The listed session of 'a' isn't taken back onto the device while its logout is still untold.
  expect(store.getState().user.accounts).toMatchObject([{ userId: 'b' }]);
  await expect.poll(getSenders).toContainEqual(['POST', '/v1/auth/logout', 'a']);

  // A new sign-in settles the earlier logout, so the same list now leaves both accounts in place.
  signIn('a');
  await list();
  expect(store.getState().user.accounts).toHaveLength(2);
});

test('a logout without a network is also reported when no account is left', async () => {
  signIn('a');
  service.answer = () => ({ drop: true });
  await logOut();
  expect(readUntoldLogouts()).toEqual(['a']);
  service.requests.length = 0;
  service.answer = () => ({});
  // The first call puts 'a' into `underWay` before it returns, so the second skips it. Without
  // that check there would be four requests instead of two.
  for (let time = 0; time < 2; time += 1) store.dispatch(tellUntoldLogouts());
  await expect.poll(readUntoldLogouts).toEqual([]);
  expect(getSenders()).toEqual([
    ['POST', '/v1/auth/refresh', 'a'],
    ['POST', '/v1/auth/logout', 'a'],
  ]);
});

test('on a dead network the logout ends within seconds, and is reported later', async () => {
  // Only these two timers are faked. The exchange with the service still runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  signIn('a');
  let revive = () => {};
  const line = new Promise<object>((resolve) => {
    revive = () => resolve({});
  });
  service.answer = () => line;
  const leaving = logOut();
  // `leave` has two time-limited steps, turning off push messages and ending the session. The
  // second limit starts only when the first has run out, so the clock is moved twice.
  for (let step = 0; step < 2; step += 1) await vi.advanceTimersByTimeAsync(3000);
  await leaving;
  expect(store.getState().user.accounts).toEqual([]);

  vi.useRealTimers();
  // All requests wait for the same promise, so resolving it once answers those that hang and those
  // still to come.
  revive();
  // Nothing asks for another report here. The telling that outlasted its time limit goes on by
  // itself and clears the stored entry.
  await expect.poll(service.log).toContain('POST /v1/auth/logout');
  await expect.poll(readUntoldLogouts).toEqual([]);
});

test('a logout waits ten seconds for a letter being sent, then asks before it is lost', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // This work never ends, so `finishWork` waits for its full 10,000 ms before the user is asked.
  onTestFinished(finishBeforeLogout(() => new Promise(() => {})));
  let letters = 1;
  const drop = async () => {
    letters = 0;
  };
  keepBeyondLogout({ count: async () => letters, drop });
  signIn('a');
  // The user declines. The logout then stops before any request, and the account stays active.
  const confirmLoss = vi.fn(async () => false);
  const leaving = store.dispatch(logoutActiveAccount(confirmLoss));
  await vi.advanceTimersByTimeAsync(10_000);
  await leaving;
  vi.useRealTimers();
  expect(confirmLoss).toHaveBeenCalledWith(1);
  expect(store.getState().user.activeUserId).toBe('a');
  expect(readUntoldLogouts()).toEqual([]);
  // Work passed to `keepBeyondLogout` can't be unregistered, so its count goes back to zero for
  // the tests that follow.
  letters = 0;
});

test('a logout that was cut off when the application was killed is finished by the next start', async () => {
  signIn('b');
  signIn('a');
  let answer = (_answer: object) => {};
  service.answer = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  const leaving = logOut();
  // Once the first request has arrived, the preparation is over and the logout hangs at the
  // service, as if the application had been killed there.
  await expect.poll(service.log).toHaveLength(1);

  // A second store on the same storage plays the restarted application.
  const nextStart = createTestStore() as unknown as StoreAccess;
  nextStart.dispatch(finishLogouts());
  expect(nextStart.getState().user).toMatchObject({ activeUserId: 'b', accounts: [{ userId: 'b' }] });
  // The answer is changed before the hanging request is released, or the next request would hang
  // too. The old logout then runs to its end and can't reach into the next test.
  service.answer = () => ({});
  answer({});
  await leaving;
});

test('a logout does not end the session that another window has begun meanwhile', async () => {
  signIn('a');
  const { accounts, activeUserId } = store.getState().user;
  // The same user with another `signedInAt` counts as a different session.
  const begun = accounts.map((account) => followStored({ ...account, signedInAt: 1 }, account));
  service.answer = ({ url }) => {
    if (url === '/v1/users/devices')
      store.dispatch(userActions.followOthers({ accounts: begun, activeUserId }));
    return {};
  };
  await logOut();
  // The session is replaced while the device request is under way, so `isReplaced` holds back the
  // logout request and the account stays.
  expect(getSenders()).toEqual([['PUT', '/v1/users/devices', 'a']]);
  expect(store.getState().user.activeUserId).toBe('a');
});

test('after an account switch during the logout, the first account is still the one logged out', async () => {
  signIn('b');
  signIn('a');
  service.answer = ({ url }) => {
    // The switch comes during the first request, so the guard is no longer current and 'a' is
    // logged out as an inactive account.
    if (url === '/v1/users/devices') switchActiveAccount(store.dispatch, 'b');
    return {};
  };
  await logOut();
  expect(getSenders()).toContainEqual(['POST', '/v1/auth/logout', 'a']);
  expect(getSenders()).not.toContainEqual(['POST', '/v1/auth/logout', 'b']);
  expect(store.getState().user).toMatchObject({ activeUserId: 'b', accounts: [{ userId: 'b' }] });
});

test('logging out a session without a user id removes all data; the device keeps its own id', async () => {
  // Read before the logout, so that the id is already in storage when the data is removed.
  const deviceId = await getDeviceId();
  signIn('', 'old token');
  await logOut();
  expect(service.requests.at(-1)?.headers.authorization).toBe('Bearer old token');
  expect(storage.getAllKeys()).toEqual(['vorlix-device-id']);
  expect(await getDeviceId()).toBe(deviceId);
  expect(deviceId).toMatch(/^android_\d{13}_[0-9a-z]{1,9}$/);
  expect(departures).toEqual(['everyone']);
});

test('the session is kept until push messages to this device are turned off', async () => {
  rememberPushToken('push-token');
  signIn('a');
  // Only the device request fails. A logout request would succeed, so its absence shows that it
  // was held back.
  service.answer = ({ url }) => ({ status: url === '/v1/users/devices' ? 503 : 200 });
  await logOut();
  expect(store.getState().user.accounts).toEqual([]);
  expect(service.log()).not.toContain('POST /v1/auth/logout');

  service.answer = () => ({});
  service.requests.length = 0;
  store.dispatch(tellUntoldLogouts());
  await expect.poll(readUntoldLogouts).toEqual([]);
  expect(service.log()).toEqual(['POST /v1/auth/refresh', 'PUT /v1/users/devices', 'POST /v1/auth/logout']);
});
