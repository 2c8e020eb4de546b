/*
 * Runs the device registration against a scripted service and a fake phone, and checks which
 * account is told "on" or "off" for which token. The store, the sign-out actions and the
 * registration are the real ones, while the platform's notification module is replaced. Each test
 * changes the phone, the service's answer or the accounts, calls `synchronize` and then empties
 * the request log with `takeTold`. Because the log is emptied each time, an expectation covers
 * only what was sent since the previous one.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted above the static imports, so the service runs before the modules under test load. That
 * is also why its helper comes from a dynamic import.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});
/**
 * Hoisted because the mock factory below is hoisted, too. The mock reads these fields at each
 * call, so a test changes the phone by assigning to them.
 */
const phone = vi.hoisted(() => ({ token: 'T1' as string | null, permission: 'granted' }));
vi.mock('@/platform/notifications', () => ({
  isPushAvailable: () => true,
  getNotificationPermissionStatus: async () => phone.permission,
  getPushToken: async () => phone.token,
}));

import { userActions } from '@/accounts/authSlice';
import { getSyncedDeviceRegistration, setSilenced } from '@/accounts/pushRegistration';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { logoutInactiveAccount, pauseResetAccountPush } from '@/auth/signOut/deviceLogout';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import { storage } from '@/platform/storage';
import type { StoreAccess } from '@/store/state';
import { createDeviceRegistration } from './deviceRegistration';

let store: StoreAccess;
let registration: ReturnType<typeof createDeviceRegistration>;
/** The attempt that is due after five minutes. */
let retry: (() => void) | undefined;

/** Returns "a on T1" and the like for each registration that the service has received since the last call. */
const takeTold = () =>
  service.requests.splice(0).flatMap(({ url, headers, body }) => {
    // Requests to other endpoints are dropped here, and `splice` has already taken them out of the
    // log.
    if (!url.endsWith('/users/devices')) return [];
    const { token, notifications } = JSON.parse(body);
    return [`${headers['x-user-id']} ${notifications.enabled ? 'on' : 'off'} ${token}`];
  });

/** Holds the service's answers until the test releases them. */
function holdAnswers() {
  // The promise's executor runs at once, so the real `release` is in place before the function
  // returns.
  let release = () => {};
  const released = new Promise<object>((resolve) => {
    release = () => resolve({});
  });
  // Every request shares this promise, so those sent after the release are answered without a
  // wait.
  service.answer = () => released;
  return release;
}
/**
 * The active account is told first and the others wait for its answer, so exactly one request is
 * in flight while answers are held.
 */
const oneArrived = () => vi.waitFor(() => expect(service.requests).toHaveLength(1));

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  storage.clearAll();
  // Changes the object in place, because the mock holds on to this very object.
  Object.assign(phone, { token: 'T1', permission: 'granted' });
  service.answer = () => ({});
  service.requests.length = 0;
  retry = undefined;
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  // 'a' comes last and is thus the active account at the start of each test; the others are told
  // after it.
  for (const userId of ['d', 'c', 'b', 'a']) store.dispatch(userActions.registerAuthSession({ userId }));
  // A clock without time: it ignores the delay and keeps the action, so a test triggers the retry
  // by hand. Cancelling clears it, as a real timer would.
  registration = createDeviceRegistration(store, {
    after: (_, action) => {
      retry = action;
      return () => {
        retry = undefined;
      };
    },
  });
});
afterAll(() => service.close());

test('each account is registered once, and again only after a change', async () => {
  // The second call waits for the first and then finds its stored results, hence four requests and
  // not eight.
  await Promise.all([registration.synchronize(), registration.synchronize()]);
  expect(takeTold().sort()).toEqual(['a on T1', 'b on T1', 'c on T1', 'd on T1']);
  await registration.synchronize({ isReturn: true });
  expect(takeTold()).toEqual([]);

  // The stored registration names 'a', so 'b' has to be told as the active account. The signature
  // of the others changes from "T1|b,c,d" to "T1|a,c,d", so those three are told again as well.
  switchActiveAccount(store.dispatch, 'b');
  await registration.synchronize();
  expect(takeTold().sort()).toEqual(['a on T1', 'b on T1', 'c on T1', 'd on T1']);

  // Turning off uses the token stored with the last registration, as none is fetched without
  // permission. Success clears that record, so the second return has nothing left to turn off.
  phone.permission = 'denied';
  await registration.synchronize({ isReturn: true });
  expect(takeTold().sort()).toEqual(['a off T1', 'b off T1', 'c off T1', 'd off T1']);
  await registration.synchronize({ isReturn: true });
  expect(takeTold()).toEqual([]);
});

test('a failure for one account doesn’t stop the others, and is repeated at the next change', async () => {
  service.answer = ({ headers }) => ({ status: headers['x-user-id'] === 'c' ? 500 : 200 });
  await registration.synchronize();
  // Compared as sets, so neither the order nor a repeated request for 'c' matters.
  expect(new Set(takeTold())).toEqual(new Set(['a on T1', 'b on T1', 'c on T1', 'd on T1']));
  service.answer = () => ({});
  // 'a' is already registered and this is a mere return, so the other accounts are skipped despite
  // the failure.
  await registration.synchronize({ isReturn: true });
  expect(takeTold()).toEqual([]);
  // One failure discards the signature shared by all the others, so 'b' and 'd' are repeated along
  // with 'c'. 'a' has its own record and is left out.
  await registration.synchronize();
  expect(takeTold().sort()).toEqual(['b on T1', 'c on T1', 'd on T1']);
});

test('a token that changes during the registration is registered, too', async () => {
  const release = holdAnswers();
  const first = registration.synchronize();
  // By now the first run has read T1, so the change below can't affect it.
  await oneArrived();
  phone.token = 'T2';
  const second = registration.synchronize({ token: 'T2' });
  release();
  await Promise.all([first, second]);
  // The first run may still send T1 after the release. Only the last four requests, those of the
  // queued second run, have to carry T2.
  expect(takeTold().slice(-4).sort()).toEqual(['a on T2', 'b on T2', 'c on T2', 'd on T2']);
  expect(getSyncedDeviceRegistration()).toMatchObject({ token: 'T2', userId: 'a' });
});

test('an account that is removed during its registration ends with "off"', async () => {
  const release = holdAnswers();
  const telling = registration.synchronize();
  await oneArrived();
  // Both sign-outs start while the request for 'a' is unanswered, so they overlap with a
  // registration under way.
  const leaving = [store.dispatch(logoutInactiveAccount('c')), store.dispatch(logoutActiveAccount())];
  release();
  await Promise.all([telling, ...leaving]);
  const told = takeTold();
  // An earlier "on" is allowed. What counts is the last word that the service gets about an
  // account.
  const getLast = (userId: string) => told.findLast((line) => line.startsWith(userId));
  expect([getLast('a'), getLast('c')]).toEqual(['a off T1', 'c off T1']);

  // The account signs in again and gets notifications again.
  store.dispatch(userActions.registerAuthSession({ userId: 'c' }));
  await registration.synchronize();
  expect(takeTold()).toContain('c on T1');
});

// 'a' is the active account and 'c' is not, so the two cases cover both places that check for
// silenced accounts.
test.each(['a', 'c'])(
  '%s, silent since its password was set anew, is heard after the next start',
  async (userId) => {
    await registration.synchronize();
    await store.dispatch(pauseResetAccountPush({ userId, username: '' }));
    expect(takeTold()).toContain(`${userId} off T1`);
    await registration.synchronize();
    expect(takeTold()).not.toContain(`${userId} on T1`);

    // The list of silenced accounts is kept in memory only.
    setSilenced({ userId, isEnterpriseUser: false, addedAt: 0 }, false);
    await registration.synchronize();
    expect(takeTold()).toContain(`${userId} on T1`);
  },
);

test('a failure is tried again later, for the session that it belongs to', async () => {
  service.answer = () => ({ status: 500 });
  await registration.synchronize();
  expect(retry).toBeDefined();
  takeTold();
  service.answer = () => ({});
  // The retry was scheduled for the session of 'a'. Its guard is no longer current after the
  // switch, so calling it does nothing, and the explicit call below tells 'b' first.
  switchActiveAccount(store.dispatch, 'b');
  retry?.();
  await registration.synchronize();
  expect(takeTold()[0]).toBe('b on T1');

  // With permission but no token nothing is sent; only a new retry is scheduled.
  phone.token = null;
  await registration.synchronize();
  phone.token = 'T3';
  retry?.();
  // The retry returns before its registration has finished, so the result has to be awaited by
  // polling.
  await vi.waitFor(() => expect(getSyncedDeviceRegistration()?.token).toBe('T3'));
});
