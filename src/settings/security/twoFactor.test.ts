import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { readProfile } from '@/auth/readProfile';
import type { StoreAccess } from '@/store/state';
import { totpCode } from '../../../service/world/totp';
import { confirmAuthenticator, removeAuthenticator, requestSecret } from './twoFactor';

const PASSWORD = 'Vorlix#2024';
const FAILED = 'Could not turn off two-factor authentication.';

let store: StoreAccess;
const isRequired = () => store.getState().user.data?.required2fa;
const rule = (path: string, more: object) => service.dev('POST', '/rules', { path, ...more });

async function setUp(): Promise<string | null> {
  const secret = (await store.dispatch(requestSecret())) ?? '';
  return store.dispatch(confirmAuthenticator(totpCode(secret, Date.now())));
}

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  const accessToken = 'legacy-u_alice';
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', password: PASSWORD, accessToken }));
  await store.dispatch(readProfile());
});
afterAll(async () => {
  await service.finishRequests();
  vi.restoreAllMocks();
  await service.close();
});

test.each([
  ['a right code', {}, null, true],
  ['a right code whose answer is lost', { after: true, drop: true }, null, true],
  ['a right code that a gateway did not wait for', { after: true, status: 504 }, null, true],
  ['a code that never arrives', { drop: true }, 'Error occurred. Please try again later.', false],
  ['a refused code', { status: 400 }, 'The code is incorrect', false],
])('%s', async (_case, answer, problem, required) => {
  await rule('/v1/auth/2fa/totp', { method: 'PUT', times: 1, ...answer });
  expect([await setUp(), isRequired()]).toEqual([problem, required]);
});

test.each([
  ['goes', {}, { kind: 'removed', isStillRequired: false }, false],
  ['goes though the answer is lost', { after: true, drop: true }, { kind: 'removed' }, false],
  ['stays when the wish is lost', { drop: true }, { kind: 'failed', text: FAILED }, true],
  [
    'that nobody knows says so',
    { status: 400, body: { error: 'TOTP is not set up' } },
    { kind: 'failed', text: expect.stringMatching(/^Authenticator is not set up/) },
    true,
  ],
])('an authenticator %s', async (_case, answer, removal, required) => {
  await setUp();
  await service.finishRequests();
  await rule('/v1/auth/2fa/totp', { method: 'DELETE', ...answer });
  expect(await store.dispatch(removeAuthenticator(PASSWORD))).toMatchObject(removal);
  expect(isRequired()).toBe(required);
});

test('a removal counts although the profile cannot be read after it', async () => {
  await setUp();
  await service.finishRequests();
  await rule('/v1/users/profile', { method: 'GET', status: 500 });
  expect(await store.dispatch(removeAuthenticator(PASSWORD))).toMatchObject({ kind: 'removed' });
  expect(isRequired()).toBe(false);
});

test('a password that opens the phrase no more is told from a failure', async () => {
  await setUp();
  expect(await store.dispatch(removeAuthenticator('Old#2020'))).toEqual({ kind: 'stale-password' });
  expect(await service.log()).not.toContain('DELETE /v1/auth/2fa/totp');
});
