/*
 * Runs the sign-in thunks with a real store against a local service, and checks both the outcome
 * they return and what they leave in the store. Rules posted to the service replace, cut or drop
 * single answers to bring about failures. The service's log shows requests that a thunk doesn't
 * report, such as a logout or the upload of a sealed seed. Every test starts with a reset service
 * and a new store, and the service itself is shared.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is up when the store and API modules
 * load. For the same reason its own module has to be imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real module loads every screen, and those need a browser page.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
// Supplies the browser function but never runs the callback it is given.
vi.stubGlobal('requestAnimationFrame', () => 0);

import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { sealCurrentUserSeed } from '../invitations/sealCurrentUserSeed';
import { userApi } from '../userApi';
import { type GivenFactor, signInWithPassword, signInWithPhrase } from './signIn';

const ALICE = { username: 'alice', password: 'Vorlix#2024' };
const CAROL = { username: 'carol', password: 'Meadow#5150' };
const MIA = { username: 'mia@acme.example', password: 'Lantern&88' };
/**
 * Eleven times "abandon " and then "about" make twelve words with single spaces between them.
 */
const ALICE_PHRASE = `${'abandon '.repeat(11)}about`;

/**
 * Returns the function that undoes it, which afterAll calls.
 */
const forgetCookies = keepCookies();
/**
 * Replaced before each test. The helpers below read it when called, so they use the current one.
 */
let store: StoreAccess;
/**
 * Only the signal is kept, so nothing can abort it. The test of a cancelled attempt makes its own
 * controller.
 */
const { signal } = new AbortController();

const signIn = (account: { username: string; password: string }, factor?: GivenFactor) =>
  store.dispatch(signInWithPassword({ ...account, factor }, signal));
const signInAliceByPhrase = (typedPassword: string) =>
  store.dispatch(signInWithPhrase({ phrase: ALICE_PHRASE, typedPassword }, signal));
/**
 * Makes the service give this body with status 200 to matching requests, once unless told
 * otherwise.
 */
const answerWith = (method: string, path: string, body: object, times = 1) =>
  service.dev('POST', '/rules', { method, path, times, status: 200, body });

// The reset is awaited before the store is made, so no test begins with the accounts or rules of
// the one before.
beforeEach(async () => {
  await service.reset({ escrow: true });
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
});
afterAll(async () => {
  forgetCookies();
  vi.unstubAllGlobals();
  await service.close();
});

// The order counts: Mia signs in last and becomes active, while Alice stays in the list.
test('each account signed in becomes the active one, and no secret lies in a request cache', async () => {
  await signIn(ALICE);
  expect(await signIn(MIA)).toEqual({ kind: 'signed-in', notice: undefined });
  const { user, authApi } = store.getState();
  expect(user).toMatchObject({ activeUserId: 'u_mia', password: MIA.password, data: null });
  expect(user.accounts).toMatchObject([
    { userId: 'u_alice', mainAddress: 'alice@vorlix.example', isEnterpriseUser: false },
    { userId: 'u_mia', mainAddress: 'mia@acme.example', isEnterpriseUser: true },
  ]);
  // RTK Query would keep a tracked mutation's arguments and result here, which for a sign-in
  // include the password and tokens.
  expect(authApi.mutations).toEqual({});
});

// The first try has no factor and is refused with a demand for one. The second sends the same name
// and password with the code.
test('a backup code is sent as such and tells how many are left', async () => {
  expect(await signIn(CAROL)).toMatchObject({ failure: { kind: 'second-factor' } });
  expect(await signIn(CAROL, { step: 'backup-code', backupCode: '1111-2222' })).toEqual({
    kind: 'signed-in',
    notice: 'Backup code used. 1 codes left. Replace the lost security key in Settings on the web.',
  });
});

// The phrase alone is enough to sign in, so all three rows succeed. A wrong or empty password is
// stored as null.
test.each([
  [ALICE.password, ALICE.password],
  ['Harbour!77', null],
  ['', null],
])('a phrase keeps the typed password "%s" only where it opens the phrase', async (typed, kept) => {
  expect(await signInAliceByPhrase(typed)).toEqual({ kind: 'signed-in' });
  expect(store.getState().user).toMatchObject({ activeUserId: 'u_alice', password: kept });
});

// The answer has a token but no user id. The token is kept with no active account, and Alice's
// entry must keep her own password, not Bob's.
test('a session without a user id touches no other account', async () => {
  await signIn(ALICE);
  await answerWith('POST', '/v1/auth/sign-in', { accessToken: 'legacy' });
  await signIn({ username: 'bob', password: 'Harbour!77' });
  const { activeUserId, token, accounts } = store.getState().user;
  expect([activeUserId, token]).toEqual([null, 'legacy']);
  expect(accounts[0]).toMatchObject({ userId: 'u_alice', password: ALICE.password });
});

// The status is 200, so only the missing session can reveal the failure.
test('an answer without a session is a failure of the service', async () => {
  await answerWith('POST', '/v1/auth/sign-in', {});
  const text = 'Error occurred. Please try again later.';
  expect(await signIn(ALICE)).toMatchObject({ kind: 'failed', failure: { text } });
  expect(store.getState().user.accounts).toEqual([]);
});

// The abort comes right after the dispatch and before any await, so the request has begun but its
// answer can't have been handled yet.
test('the late answer to a cancelled attempt signs no account in', async () => {
  const attempt = new AbortController();
  const outcome = store.dispatch(signInWithPassword(ALICE, attempt.signal));
  attempt.abort();
  expect(await outcome).toEqual({ kind: 'given-up' });
  expect(store.getState().user.accounts).toEqual([]);
});

// The sign-in isn't awaited at first: the loop fills all five places while its answer is still on
// the way. The limit must therefore hold when the answer arrives, not just at the start. The
// phrase sign-in then meets the same full list.
test('an account for which another window has left no room replaces none, and its session ends', async () => {
  const others = ['1', '2', '3', '4', '5'];
  const signingIn = signIn(ALICE);
  for (const userId of others) store.dispatch(userActions.registerAuthSession({ userId }));
  const text = 'You can add up to 5 accounts. Remove one to add another.';
  expect(await signingIn).toEqual({ kind: 'failed', failure: { kind: 'message', text } });
  expect(await signInAliceByPhrase('')).toMatchObject({ failure: { text } });
  expect(store.getState().user.accounts.map(({ userId }) => userId)).toEqual(others);
  // The outcome doesn't wait for the logout, so the log is polled.
  await expect.poll(service.log).toContain('POST /v1/auth/logout');
});

// The app gets only part of the answer, reports a failure and still sends a logout. Bob's later
// sign-in and the request for local sessions show that Alice doesn't reappear afterwards.
test('a sign-in whose answer breaks off adds no account to the device', async () => {
  await service.dev('POST', '/rules', { path: '/v1/auth/sign-in', after: true, cutAfter: 20, times: 1 });
  expect(await signIn(ALICE)).toMatchObject({ kind: 'failed' });
  await expect.poll(service.log).toContain('POST /v1/auth/logout');
  await service.finishRequests();
  await signIn({ username: 'bob', password: 'Harbour!77' });
  await store.dispatch(userApi.endpoints.getLocalSessions.initiate());
  expect(store.getState().user.accounts).toMatchObject([{ userId: 'u_bob' }]);
});

describe('the organisation’s copy of a member’s seed', () => {
  /** Makes the service report that it lacks the organisation's copy of the seed phrase. */
  async function missCopy(times = 1) {
    const member = await service.signedIn('mia');
    // The real profile is the base, so the faked answer differs from it only in the status of the
    // copy.
    const { body } = await member.get('/v1/users/profile');
    const escrowSeeds = { ...body.escrowSeeds, status: 'missing' };
    await answerWith('GET', '/v1/users/profile', { ...body, escrowSeeds }, times);
  }

  // The upload follows the sign-in without being part of its outcome, so the test polls for it.
  test('is renewed after the sign-in when the service lacks it', async () => {
    await missCopy();
    await signIn(MIA);
    await expect.poll(service.log).toContain('PUT /v1/users/escrow');
  });

  // The profile reports the copy as missing twice, so that a second look after the dropped upload
  // still finds it missing. Two PUT lines in the log are the lost try and its repetition.
  test('is sent again if it doesn’t arrive', async () => {
    await missCopy(2);
    await service.dev('POST', '/rules', { method: 'PUT', path: '/v1/users/escrow', drop: true, times: 1 });
    await signIn(MIA);
    const countCopies = async () => (await service.log()).filter((line) => line.startsWith('PUT ')).length;
    await expect.poll(countCopies).toBe(2);
  });

  // The copy is made to look missing only after the sign-in. Otherwise the sign-in would upload
  // Mia's own seed, and the log would hold the very line that must not appear.
  test('is never made of another account’s phrase', async () => {
    await signIn(MIA);
    await missCopy();
    await store.dispatch(sealCurrentUserSeed(ALICE_PHRASE));
    expect(await service.log()).not.toContain('PUT /v1/users/escrow');
  });

  // Alice's phrase fits the account that is active at the end, but the sealing began while Mia was
  // active. Switching before it is awaited puts the change in the middle of the work.
  test('is never sent in the name of another account', async () => {
    await signIn(ALICE);
    await signIn(MIA);
    await missCopy();
    const sealing = store.dispatch(sealCurrentUserSeed(ALICE_PHRASE));
    store.dispatch(userActions.switchAccount('u_alice'));
    // Awaited before the log is read, because polling can't prove that a request never comes.
    await sealing;
    expect(await service.log()).not.toContain('PUT /v1/users/escrow');
  });
});
