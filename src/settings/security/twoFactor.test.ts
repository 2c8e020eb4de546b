/*
 * Tests setting up and removing the authenticator against a local service, with rules that drop or
 * replace single answers. Each test starts from a reset service and a new store that is signed in
 * as u_alice and has read the profile. The cases check that the reported end matches what the
 * service holds, even if the answer was lost or misleading.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Vitest runs hoisted code before the static imports, so the service is already up when the
 * modules under test load. That is also why the helper is imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import type { ChangeEnd } from '@/api/changes';
import { createTestStore } from '@/api/testing/createTestStore';
import { readProfile } from '@/auth/readProfile';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS } from '../../../service/testing/client';
import { totpCode } from '../../../service/world/totp';
import {
  confirmAuthenticator,
  describeCodeFailure,
  describeRemovalFailure,
  removeAuthenticator,
  requestSecret,
} from './twoFactor';

const PASSWORD = 'Vorlix#2024';
const PHRASE = `${'abandon '.repeat(11)}about`;
const INCORRECT = { status: 400, body: { error: 'Invalid 2fa token' } };
const NOT_SET_UP = { status: 400, body: { error: 'TOTP is not set up' } };

let store: StoreAccess;
const isRequired = () => store.getState().user.data?.required2fa;
const rule = (path: string, more: object) => service.dev('POST', '/rules', { path, ...more });

/**
 * Goes through the whole set-up: requests a key, computes the current code from it and confirms
 * that code.
 */
async function setUp(): Promise<ChangeEnd> {
  const secret = (await store.dispatch(requestSecret())) ?? '';
  return store.dispatch(confirmAuthenticator(totpCode(secret, Date.now())));
}

// The order matters: the service is reset before anything is read from it, and the session is
// registered before the profile is requested for it. The profile fills `user.data`, which
// `isRequired` and the removal depend on.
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

// With `after`, the service carries out the request before its answer is dropped or replaced. For
// the 504 case, the profile was off before the request and is on after it, so the end is "done";
// with `drop` alone it stays off, and the end is "failed".
test.each([
  ['a right code', {}, 'done'],
  ['a right code whose answer is lost', { after: true, drop: true }, 'done'],
  ['a right code that a gateway did not wait for', { after: true, status: 504 }, 'done'],
  ['a right code that the network sent twice', { after: true, ...INCORRECT }, 'done'],
  ['a code that never arrives', { drop: true }, 'failed'],
  ['a refused code', INCORRECT, 'failed'],
])('%s', async (_case, answer, kind) => {
  await rule('/v1/auth/2fa/totp', { method: 'PUT', times: 1, ...answer });
  expect([await setUp(), isRequired()]).toMatchObject([{ kind }, kind === 'done']);
});

// The other device has already turned required2fa on when the wrong code is sent. The profile is
// read right before the request, so it can't serve as proof that this code was accepted.
test('a wrong code stays wrong even if another device has set up its own authenticator', async () => {
  await store.dispatch(requestSecret());
  const elsewhere = await service.signedIn('alice');
  const { body } = await elsewhere.post('/v1/auth/2fa/totp');
  const token = totpCode(body.secret, Date.now());
  await elsewhere.send('PUT', '/v1/auth/2fa/totp', { body: { token, keepRequired2fa: true } });
  expect(await store.dispatch(confirmAuthenticator('123456'))).toMatchObject({ kind: 'failed' });
});

test.each([
  ['is removed', {}, 'done'],
  ['is removed although the answer is lost', { after: true, drop: true }, 'done'],
  ['is removed although the network repeats the request', { after: true, ...NOT_SET_UP }, 'done'],
  ['is removed by the second request if the first is lost', { drop: true }, 'done'],
  ['that the service does not have can’t be removed', NOT_SET_UP, 'failed'],
  [
    'stays if the service refuses to remove it',
    { status: 403, body: { error: 'Invalid signature' } },
    'failed',
  ],
])('an authenticator %s', async (_case, answer, kind) => {
  // A set-up ends with a change of the profile that nobody awaits. Pending requests are finished
  // first so that they don't overlap the removal.
  await setUp();
  await service.finishRequests();
  await rule('/v1/auth/2fa/totp', { method: 'DELETE', times: 1, ...answer });
  expect(await store.dispatch(removeAuthenticator(PHRASE))).toMatchObject({ kind });
  expect(isRequired()).toBe(kind === 'failed');
});

// With a security key, required2fa is true before and after the removal, so the profile proves
// nothing. The rule drops one answer only: the second DELETE reaches the service, which reports
// that no authenticator is set up, and that counts as "done".
test('after a lost answer, an authenticator is known to be removed even if a security key stays', async () => {
  store.dispatch(userActions.registerAuthSession({ userId: 'u_mia', accessToken: 'legacy-u_mia' }));
  const key = { id: 'key', name: 'Key', transports: [], createdAt: new Date().toISOString() };
  const set = { totp: 'JBSWY3DPEHPK3PXP', webauthnKeys: [key] };
  await service.dev('POST', '/records', { kind: 'member', id: 'u_mia', set });
  await store.dispatch(readProfile());
  await rule('/v1/auth/2fa/totp', { method: 'DELETE', times: 1, after: true, drop: true });
  expect(await store.dispatch(removeAuthenticator(ACCOUNTS.mia.phrase))).toMatchObject({ kind: 'done' });
  expect(isRequired()).toBe(true);
});

// The DELETE itself is answered, so success doesn't depend on the profile. Since reading it fails,
// removeAuthenticator sets required2fa to false in the store itself.
test('a removal succeeds even if the profile cannot be read after it', async () => {
  await setUp();
  await service.finishRequests();
  await rule('/v1/users/profile', { method: 'GET', status: 500 });
  expect(await store.dispatch(removeAuthenticator(PHRASE))).toMatchObject({ kind: 'done' });
  expect(isRequired()).toBe(false);
});

// The same lost connection gives the general text for a removal, but the outage text for a code,
// because describeCodeFailure looks for an outage first.
test('each failure has its own text', () => {
  const { status, body } = NOT_SET_UP;
  expect(describeRemovalFailure({ status, data: body })).toMatch(/^Authenticator is not set up/);
  expect(describeRemovalFailure({ status: 'FETCH_ERROR' })).toBe(
    'Could not turn off two-factor authentication.',
  );
  expect(describeCodeFailure({ status: 400, data: INCORRECT.body })).toBe('The code is incorrect');
  expect(describeCodeFailure({ status: 'FETCH_ERROR' })).toBe('Error occurred. Please try again later.');
});
