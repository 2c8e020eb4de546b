/*
 * Runs recoverWithPhrase against a local service and a real test store, and checks what is left in
 * the store afterwards. Each test starts with two accounts, Bob's and Alice's, with Alice's active
 * because it was registered last. The failures are provoked by rules given to the service or by
 * changed input, and the password list shows which account was touched. The last test needs no
 * service, since it only turns failures into texts.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted and awaited so that the service is running before the imports below are evaluated.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { createTestStore } from '@/api/testing/createTestStore';
import type { StoreAccess } from '@/store/state';
import {
  describeRecoveryFailure,
  isPhraseWrong,
  type PhraseRecovery,
  recoverWithPhrase,
} from './recoverWithPhrase';

/**
 * Eleven times the same word and one other make the twelve words of a valid phrase.
 */
const ALICE_PHRASE = `${'abandon '.repeat(11)}about`;
const BOB_PHRASE = 'legal winner thank year wave sausage worth useful legal winner thank yellow';
/**
 * The spaces around the new password are deliberate: the first test expects them to be gone.
 */
const RECOVERY = { username: 'alice', phrase: ALICE_PHRASE, newPassword: ' Fresh#2025 ' };

let store: StoreAccess;
const recover = (change: Partial<PhraseRecovery> = {}) =>
  store.dispatch(recoverWithPhrase({ ...RECOVERY, ...change }));
/**
 * Lists the accounts in the order of registration, so a change to the wrong account shows up as
 * well.
 */
const getPasswords = () =>
  store.getState().user.accounts.map(({ userId, password }) => [userId, password] as const);

// The service is reset first, since an earlier test may have changed the password there.
beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_bob', password: 'Harbour!77' }));
  store.dispatch(
    userActions.registerAuthSession({
      userId: 'u_alice',
      password: 'Vorlix#2024',
      accessToken: 'legacy-u_alice',
    }),
  );
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

test('the new password is trimmed, on the device and at the service', async () => {
  expect(await recover()).toMatchObject({ kind: 'done' });
  const { password, phrases } = store.getState().user;
  expect(password).toBe('Fresh#2025');
  // Opening the stored phrase with the trimmed password proves that both were changed together.
  expect(openSeedPhrase(phrases ?? '', 'Fresh#2025')).toBe(ALICE_PHRASE);
});

test('a password that the service took is kept, although its answer is lost', async () => {
  // The rule replaces the answer with a 502 after the request was handled, and does so once. The
  // change must then be discovered by some means other than this answer.
  await service.dev('POST', '/rules', { path: '/v1/auth/recovery', after: true, status: 502, times: 1 });
  expect(await recover()).toMatchObject({ kind: 'done' });
  const { password, phrases } = store.getState().user;
  expect(openSeedPhrase(phrases ?? '', password ?? '')).toBe(ALICE_PHRASE);
});

test('after an account switch the answer changes the account that asked', async () => {
  const recovery = recover();
  // The switch happens while the request is still under way, because recover() isn't awaited yet.
  store.dispatch(userActions.switchAccount('u_bob'));
  // The result says that the asking account is no longer on screen, yet Alice's entry below has
  // the new password.
  expect(await recovery).toEqual({ kind: 'left' });
  expect(store.getState().user).toMatchObject({ activeUserId: 'u_bob', password: 'Harbour!77' });
  expect(getPasswords()).toEqual([
    ['u_bob', 'Harbour!77'],
    ['u_alice', 'Fresh#2025'],
  ]);
});

test.each([
  ['another account’s phrase', { phrase: BOB_PHRASE }, {}],
  ['a service out of order', {}, { status: 500 }],
  ['another refusal', {}, { status: 404, body: { error: 'User not found' } }],
  ['no name at all', { username: ' ' }, {}],
])('%s changes nothing', async (_name, change, answer) => {
  // Only two of the cases have a status. The others fail through their input: a phrase that isn't
  // Alice's, or a name of one space, which gives no identity.
  if ('status' in answer) await service.dev('POST', '/rules', { path: '/v1/auth/recovery', ...answer });
  expect(await recover(change)).toMatchObject({ kind: 'failed' });
  expect(getPasswords()).toEqual([
    ['u_bob', 'Harbour!77'],
    ['u_alice', 'Vorlix#2024'],
  ]);
});

test('each failure is told in a fitting text', () => {
  const describe = (status: number, error: string) => {
    const failure = { status, data: { error } };
    // Pairs the two answers for one failure, so that 400 with a wrong signature gives true and the
    // general text.
    return [isPhraseWrong(failure), describeRecoveryFailure(failure)];
  };
  const failed = 'Failed to recover account. Please try again.';
  expect(describe(400, 'Invalid signature')).toEqual([true, failed]);
  expect(describe(404, 'User not found')).toEqual([false, failed]);
  // For 503 describeIdentityError has a text of its own, which takes the place of the general one.
  expect(describe(503, 'Service Unavailable')).toEqual([false, 'Error occurred. Please try again later.']);
});
