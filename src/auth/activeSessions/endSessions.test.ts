/*
 * Tests the ending of sessions against a service that runs locally. Before each test the service
 * is reset, a new store signs in two accounts, and the session list of the second is loaded, so
 * the ids on screen belong to that account. endMeanwhile keeps a logout pending while something
 * else happens, which puts a race at a known point. The results are read from the service as well
 * as from the store.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * vi.hoisted runs before the imports below it, so the service has started by the time the tested
 * modules load.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS } from '../../../service/testing/client';
import { authApi } from '../authApi';
import { settingApi } from '../settingApi';
import { endOtherSessions, endSession } from './endSessions';

const forgetCookies = keepCookies();
let store: StoreAccess;

async function signIn(username: 'alice' | 'bob'): Promise<void> {
  const password = hashSHA256(ACCOUNTS[username].password);
  const request = {
    isEnterprise: false,
    username,
    password,
    deviceId: 'phone',
    platform: 'android',
  } as const;
  const { id = '' } = await store.dispatch(authApi.endpoints.login.initiate(request)).unwrap();
  store.dispatch(userActions.registerAuthSession({ userId: id }));
}
/**
 * Asks the service itself, because the list in the store could be out of date.
 */
const countLiving = async (userId: string): Promise<number> => {
  const { body } = await service.dev('GET', `/state?user=${userId}`);
  return body.sessions.filter(({ state }: { state: string }) => state !== 'ended').length;
};
const getOthers = () =>
  store
    .getState()
    .settings.sessions.filter(({ isCurrent }) => !isCurrent)
    .map(({ id }) => id);

/** Calls `happen` while the service is ending the sessions that were on screen. */
async function endMeanwhile(happen: () => unknown) {
  await service.dev('POST', '/rules', { path: '/v1/auth/logout$', times: 1, after: true, hold: true });
  const ending = store.dispatch(endOtherSessions(getOthers()));
  // The logout has to reach the service before `happen` runs. Otherwise the event would come
  // before the change and not during it.
  await expect.poll(service.log).toContain('POST /v1/auth/logout');
  await happen();
  await service.dev('DELETE', '/rules');
  return ending;
}

beforeEach(async () => {
  await service.reset();
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  // The order matters: the account that signs in last is the active one when the list is loaded.
  await signIn('bob');
  await signIn('alice');
  await store.dispatch(settingApi.endpoints.getSessions.initiate());
});
afterAll(async () => {
  forgetCookies();
  await service.close();
});

test('a device that signs in while the others are being signed out is signed out too', async () => {
  expect(getOthers()).toHaveLength(2);
  // The new session isn't among the ids sent first. It is found when the list is read again, and a
  // second logout ends it.
  expect(await endMeanwhile(() => service.signedIn('alice'))).toMatchObject({ kind: 'done' });
  // The one session left is this device's own.
  expect([await countLiving('u_alice'), getOthers()]).toEqual([1, []]);
});

test('this device stays signed in if the list on screen has no ids', async () => {
  // A single empty id is refused before a request is made. In a list it is dropped, and the
  // sessions to end then come from the list that the service returns, hence 'done'.
  expect(await store.dispatch(endSession(''))).toMatchObject({ kind: 'failed' });
  expect(await store.dispatch(endOtherSessions(['']))).toMatchObject({ kind: 'done' });
  expect([await countLiving('u_alice'), getOthers()]).toEqual([1, []]);
});

test('after an account switch the other account keeps its sessions', async () => {
  // Adds a session on another device, which a logout sent for the wrong account could end. The
  // count taken next would then no longer match.
  await service.signedIn('bob');
  const before = await countLiving('u_bob');
  const end = await endMeanwhile(() => switchActiveAccount(store.dispatch, 'u_bob'));
  await service.finishRequests();
  expect([end, await countLiving('u_bob')]).toEqual([{ kind: 'left' }, before]);
});
