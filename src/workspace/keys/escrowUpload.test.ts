/*
 * Tests the owner's escrow key upload against a local service, from the request that is sent to
 * the end that is returned. Each test signs in to a store of its own and dispatches the upload,
 * some after adding a rule that makes the service refuse or drop a request. The results are
 * checked in three places: the returned end, the hint selector and the service's request log.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the static imports, so the service is already up when the application's
 * modules load.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { decryptECIES, deriveWorkspaceEscrowWallet, escrowDerivePathFor } from '@/accounts/keys';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import { ACCOUNTS, type Login } from '../../../service/testing/client';
import { shouldShowOwnerEscrowHint, uploadOwnerWorkspaceEscrow } from './escrowUpload';

// All tests share one service, so a rule or an uploaded key must not carry over into the next
// test.
beforeEach(() => service.reset());
afterAll(() => service.close());

/**
 * Order matters: the profile can be read only once the session is registered, and the encrypted
 * phrase comes from that profile. Without the phrase in the store, the upload would have nothing
 * to decrypt with the password.
 */
async function signIn(login: Login) {
  const store = createTestStore();
  store.dispatch(userActions.clean());
  const userId = `u_${login}`;
  store.dispatch(
    userActions.registerAuthSession({ userId, accessToken: `legacy-${userId}`, isEnterpriseUser: true }),
  );
  const { data } = await store.dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  store.dispatch(userActions.setPhrases(data!.encryptedSeedPhrase));
  return store;
}

const { password, phrase } = ACCOUNTS.olivia;
/**
 * Counts PUT requests of any path, so an encrypted phrase sent on its own would count too.
 */
const countUploads = async () => (await service.log()).filter((line) => line.startsWith('PUT ')).length;

test('the owner uploads the organisation’s key once', async () => {
  const { dispatch, getState } = await signIn('olivia');
  expect(shouldShowOwnerEscrowHint(getState())).toBe(true);
  expect(await dispatch(uploadOwnerWorkspaceEscrow(password))).toEqual({ kind: 'done', answer: 'uploaded' });
  expect(shouldShowOwnerEscrowHint(getState())).toBe(false);
  // With the key now in the profile, the same call has nothing to do and ends as `left`, not as an
  // error.
  expect(await dispatch(uploadOwnerWorkspaceEscrow(password))).toEqual({ kind: 'left' });

  const { body } = await service.dev('GET', '/requests');
  const upload = body.find(({ path }: { path: string }) => path.endsWith('/escrow')).body;
  const key = deriveWorkspaceEscrowWallet(phrase, escrowDerivePathFor('ws_1'));
  // Derives the private key again from the phrase and the workspace id. Getting the phrase back
  // shows that it was encrypted for this workspace's key.
  expect(decryptECIES(upload.encryptedByWorkspaceKeySeedPhrase, key.privateKey)).toBe(phrase);
});

test('a key that the service already has is no failure, and a missing encrypted phrase is sent after it', async () => {
  const rule = { method: 'PUT', path: 'workspaces/ws_1/escrow', times: 1 };
  const { dispatch } = await signIn('olivia');
  const refuse = (message: string) =>
    service.dev('POST', '/rules', { ...rule, status: 409, after: true, body: { error: message, message } });

  // A 409 alone means that the key exists. This message adds that the owner's encrypted phrase is
  // missing, so the second request is expected in the log.
  await refuse(
    'Escrow key is set, but the copy of the owner seed was not stored. Re-seal it via PUT /v1/users/escrow',
  );
  expect(await dispatch(uploadOwnerWorkspaceEscrow(password))).toEqual({ kind: 'done', answer: 'uploaded' });
  expect(await service.log()).toContain('PUT /v1/users/escrow');
});

test('after a lost answer the profile shows whether the key was stored', async () => {
  const { dispatch, getState } = await signIn('olivia');
  await service.dev('POST', '/rules', { method: 'PUT', path: '/escrow', times: 1, after: true, drop: true });
  expect(await dispatch(uploadOwnerWorkspaceEscrow(password))).toEqual({ kind: 'done', answer: 'uploaded' });
  expect(shouldShowOwnerEscrowHint(getState())).toBe(false);
});

test('the owner’s encrypted phrase is sent alone if only the key was stored, and the answer is lost', async () => {
  const { dispatch, getState } = await signIn('olivia');
  const { publicKey } = deriveWorkspaceEscrowWallet(phrase, escrowDerivePathFor('ws_1'));
  // Carries the public key that the upload would produce, but with the status `missing`: the key
  // has arrived, the encrypted phrase has not.
  const profile = { ...getState().user.data, escrowSeeds: { publicKey, status: 'missing' } };
  const path = '/v1/users/profile';
  // Has no `times`, so reading the profile again after the lost answer gives this prepared one.
  await service.dev('POST', '/rules', { method: 'GET', path, status: 200, body: profile });
  await service.dev('POST', '/rules', { method: 'PUT', path: '/workspaces/', after: true, drop: true });
  expect(await dispatch(uploadOwnerWorkspaceEscrow(password))).toEqual({ kind: 'done', answer: 'uploaded' });
  // Polls the log, since the request may be recorded a little later than the upload's end.
  await expect.poll(service.log).toContain('PUT /v1/users/escrow');
});

test('nothing is sent with a wrong password, by anyone but the owner, or after the account has changed', async () => {
  const owner = await signIn('olivia');
  expect(await owner.dispatch(uploadOwnerWorkspaceEscrow('Orchard'))).toMatchObject({
    error: { reason: 'wrong-password' },
  });
  // Must be taken while the owner is still the active account. The switch below then makes it out
  // of date.
  const guard = guardAccount(owner.getState);
  const admin = await signIn('adam');
  // Uses this account's own correct password, so the refusal comes from the role and not from the
  // password.
  expect(await admin.dispatch(uploadOwnerWorkspaceEscrow(ACCOUNTS.adam.password))).toEqual({ kind: 'left' });
  owner.dispatch(userActions.registerAuthSession({ userId: 'u_bob', accessToken: 'legacy-u_bob' }));
  expect(await owner.dispatch(uploadOwnerWorkspaceEscrow(password, guard))).toEqual({ kind: 'left' });
  // Both stores talk to the same service, so one count covers all three attempts.
  expect(await countUploads()).toBe(0);
});
