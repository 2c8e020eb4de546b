/*
 * Runs `registerAccount` against a local service whose rules can hold, drop or replace answers,
 * and checks which end the caller gets. Each test starts with a reset service and a new store.
 * `register` sends Nora's registration, and some tests also read the paths that the service has
 * received.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs this before the static imports, so the service is up when the app's modules
 * load.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { NO_ACCOUNT } from '@/accounts/accountGuard';
import { waitForEnd } from '@/api/changes';
import { runSensitiveAction } from '@/api/identity/gate';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { buildWalletCredentialsFromPhrase } from '../credentials/walletCredentials';
import { describeRegistrationFailure, REGISTRATION_FAILED, registerAccount } from './registerAccount';

const ALICE_PHRASE = `${'abandon '.repeat(11)}about`;
const OTHER_PHRASE = 'legal winner thank year wave sausage worth useful legal winner thank yellow';
const forgetCookies = keepCookies();
let store: StoreAccess;

const run = <Result>(request: Parameters<typeof runSensitiveAction<Result>>[0]) =>
  runSensitiveAction(request, { solve: async () => null });
/**
 * Password and phrase vary separately: another password makes the sign-in check fail, while
 * another phrase lets it succeed with the wrong keys.
 */
const buildRegistration = (password: string, phrase = ALICE_PHRASE) => {
  const keys = buildWalletCredentialsFromPhrase(phrase, password)!;
  return { firstName: 'Nora', email: 'nora.field@vorlix.example', password, keys };
};
const NORA = buildRegistration('Meadow#1');
const register = (registration = NORA) => store.dispatch(registerAccount(registration, NO_ACCOUNT, run));
/**
 * Used with `toMatchObject`, so the session in the answer is not compared.
 */
const CREATED = { kind: 'done', answer: { account: { userId: 'u_nora.field' } } };

const getPaths = async (): Promise<string[]> =>
  (await service.dev('GET', '/requests')).body.map(({ path }: { path: string }) => path);

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
});
afterAll(async () => {
  vi.restoreAllMocks();
  forgetCookies();
  await service.close();
});

test.each([
  ['lost', { after: true, drop: true }],
  // The request passes the identity check, whose own refusals also have status 503.
  ['that of an outage', { after: true, status: 503 }],
])('the user gets the new account although the service’s answer is %s', async (_case, answer) => {
  // The `$` keeps the rule to this one path. Sign-in still works, and through it the account is
  // found.
  await service.dev('POST', '/rules', { path: '/v1/auth/sign-up$', ...answer });
  expect(await register()).toMatchObject(CREATED);
});

test('the user is told when no account was created', async () => {
  // Without `after`, the request is dropped before an account exists, so the sign-in check finds
  // nothing either.
  await service.dev('POST', '/rules', { path: '/v1/auth/sign-up$', drop: true });
  const end = await register();
  expect(end).toMatchObject({ kind: 'failed' });
  if (end.kind === 'failed') expect(describeRegistrationFailure(end.error)).toBe(REGISTRATION_FAILED);
});

test('after a minute a dead connection is given up, and the account is found later', async () => {
  // Only these timers are faked; the rest stay real, so that the exchange with the local service
  // goes on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  try {
    // Without a `$` this matches sign-up and sign-in, so the check gets no answer either.
    await service.dev('POST', '/rules', { path: '/v1/auth/sign-', hold: true });
    const end = register();
    // The clock may move only once the request is under way, or its time limit would not be
    // running yet.
    await vi.waitFor(async () => expect(await getPaths()).toContain('/v1/auth/sign-up'));
    await vi.advanceTimersByTimeAsync(60_000);
    await vi.waitFor(async () => expect(await getPaths()).toContain('/v1/auth/sign-in'));
    await vi.advanceTimersByTimeAsync(3000);
    const outcome = await end;
    // Neither request was answered, so the account can be neither confirmed nor ruled out.
    // `waitForEnd` gets the later result once the rule is gone.
    expect(outcome).toMatchObject({ kind: 'unknown' });
    await service.dev('DELETE', '/rules');
    expect(await waitForEnd(outcome)).toMatchObject(CREATED);
  } finally {
    // Restored even after a failed expectation, or the following tests would run on a stopped
    // clock.
    vi.useRealTimers();
    await service.dev('DELETE', '/rules');
  }
});

test('a request that the network repeats creates one account', async () => {
  const first = await register();
  expect(await register()).toEqual(first);
});

test('a name that belongs to another account is refused', async () => {
  await register(NORA);
  // The same name with another password: the sign-in check can't open the account, so the
  // service's refusal stands.
  const end = await register(buildRegistration('Valley#22'));
  expect(end).toMatchObject({ kind: 'failed', error: { data: { error: 'Username already exists' } } });
});

test('a sign-in that only finds another phrase is signed out again', async () => {
  await register(NORA);
  expect(await register(buildRegistration('Meadow#1', OTHER_PHRASE))).toMatchObject({ kind: 'failed' });
  // The logout is not part of the awaited end, so it may arrive later and has to be polled for.
  await expect.poll(getPaths).toContain('/v1/auth/logout');
});
