/*
 * Runs `openWithOwnKeys` against a local service and a real store, to tell its three results
 * apart: a text, an empty text and null. Before each test the service is reset and the user signed
 * in with password and phrases, since without them the keys can't be unlocked and the addresses
 * would not be read again.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted so that the service is up before the imports below are evaluated.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import { messageApi } from '@/mail/lists/messageApi';
import { ACCOUNTS } from '../../../service/testing/client';
import { openWithOwnKeys } from './ownKeys';

const { password } = ACCOUNTS.alice;
let store: ReturnType<typeof createTestStore>;

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore();
  store.dispatch(userActions.clean());
  store.dispatch(
    userActions.registerAuthSession({ userId: 'u_alice', password, accessToken: 'legacy-u_alice' }),
  );
  // The encrypted phrase comes from the profile, so the session must be registered first.
  const profile = await store.dispatch(userApi.endpoints.getProfile.initiate()).unwrap();
  store.dispatch(userActions.setPhrases(profile.encryptedSeedPhrase!));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

const SENT_TO_AN_ALIAS = 76;
const SEALED_WITH_A_LOST_KEY = 75;

async function openMessage(id: number): Promise<string | null> {
  const request = messageApi.endpoints.getMessage.initiate({ mailbox: 'alice-inbox', id });
  const message = await store.dispatch(request).unwrap();
  return store.dispatch(
    openWithOwnKeys({ content: message.text, message, secret: message.secret }, password),
  );
}

test('mail to an address that another device added opens after the addresses are read again', async () => {
  // Starting from an empty list shows that the address came from the second read.
  expect(store.getState().alias.data).toEqual([]);
  expect(await openMessage(SENT_TO_AN_ALIAS)).toMatch(/\w/);
});

test('mail counts as unreadable only when the addresses could be read', async () => {
  // The rule fails one request only: the first attempt gives null, and the second reads the
  // addresses, still finds no key and gives an empty text.
  await service.dev('POST', '/rules', { path: '^/v1/addresses', status: 503, times: 1 });
  expect(await openMessage(SEALED_WITH_A_LOST_KEY)).toBeNull();
  expect(await openMessage(SEALED_WITH_A_LOST_KEY)).toBe('');
});
