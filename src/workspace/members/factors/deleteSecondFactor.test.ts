/*
 * Runs deleteSecondFactor against a local service with a real test store, so that decrypting,
 * signing and the request are exercised together. Each test starts with a signed-in owner and a
 * member who has one security key, and differs only in the password or in whether the account is
 * still current.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Vitest runs this block before the static imports, so the service is up when the modules below
 * load. For the same reason the helper has to be imported dynamically inside it.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import type { StoreAccess } from '@/store/state';
import { deleteSecondFactor } from './deleteSecondFactor';

const PASSWORD = 'Orchard$901';
const KEY = { id: 'key_1', name: 'Blue', transports: ['usb'], createdAt: '2025-03-03T10:00:00.000Z' };

let store: StoreAccess;
/**
 * The guard reads this variable at each call, so a test can switch the account by assigning it.
 */
let isCurrent: boolean;

beforeEach(async () => {
  await service.reset();
  await service.dev('POST', '/records', { kind: 'member', id: 'u_mia', set: { webauthnKeys: [KEY] } });
  isCurrent = true;
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  const accessToken = 'legacy-u_olivia';
  store.dispatch(userActions.registerAuthSession({ userId: 'u_olivia', password: PASSWORD, accessToken }));
  await store.dispatch(userApi.endpoints.getProfile.initiate());
});
afterAll(() => service.close());

const remove = (password: string) =>
  store.dispatch(
    deleteSecondFactor({
      memberId: 'u_mia',
      target: { kind: 'key', keyId: 'key_1' },
      password,
      guard: { isCurrent: () => isCurrent },
    }),
  );

// The first attempt clears the stored password, yet the second succeeds in the same store, because
// the password is passed as an argument.
test('an outdated password is reported as such, and the right one signs the request', async () => {
  expect(await remove('Old#2020')).toMatchObject({ error: { isPasswordStale: true } });
  expect(await remove(PASSWORD)).toMatchObject({ kind: 'done' });
});

// The right password is used on purpose: the end is 'left' because of the guard alone, which is
// asked before the phrase is opened.
test('nothing is signed once another account is active', async () => {
  isCurrent = false;
  expect(await remove(PASSWORD)).toEqual({ kind: 'left' });
});
