import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { runSensitiveAction } from '@/api/identity/gate';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { buildWalletCredentialsFromPhrase } from '../session/walletCredentials';
import { registerAccount } from './registerAccount';

const ALICE_PHRASE = `${'abandon '.repeat(11)}about`;
const OTHER_PHRASE = 'legal winner thank year wave sausage worth useful legal winner thank yellow';
const forgetCookies = keepCookies();
let store: StoreAccess;

const run = <Result>(request: Parameters<typeof runSensitiveAction<Result>>[0]) =>
  runSensitiveAction(request, { solve: async () => null });
const buildRegistration = (password: string, phrase = ALICE_PHRASE) => {
  const keys = buildWalletCredentialsFromPhrase(phrase, password)!;
  return { firstName: 'Nora', email: 'nora.field@vorlix.example', password, keys };
};
const NORA = buildRegistration('Meadow#1');
const register = (registration: typeof NORA, isUnsettled = false) =>
  store.dispatch(registerAccount(registration, isUnsettled, run));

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

test('a phrase that opens another account as well leads to the new one after a lost answer', async () => {
  await service.dev('POST', '/rules', { path: '/v1/auth/sign-up$', after: true, drop: true });
  expect(await register(NORA)).toMatchObject({ kind: 'unsettled' });
  await service.dev('DELETE', '/rules');
  const outcome = await register(NORA, true);
  expect(outcome).toMatchObject({ kind: 'registered', result: { account: { userId: 'u_nora.field' } } });
});

test('a connection that died unheard keeps nobody waiting for ever', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    await service.dev('POST', '/rules', { path: '/v1/auth/sign-up$', hold: true });
    const outcome = register(NORA);
    await vi.waitFor(async () => expect(await getPaths()).toContain('/v1/auth/sign-up'));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await outcome).toMatchObject({ kind: 'unsettled' });
  } finally {
    vi.useRealTimers();
    await service.dev('DELETE', '/rules');
  }
});

test('a request that the network repeats by itself creates one account', async () => {
  const first = await register(NORA);
  expect(await register(NORA)).toEqual(first);
});

test('somebody else’s name stays theirs', async () => {
  await register(NORA);
  const outcome = await register(buildRegistration('Valley#22'));
  expect(outcome).toEqual({ kind: 'refused', text: 'Username already exists' });
});

test('an account that turns out to have another phrase is not left signed in', async () => {
  await register(NORA);
  const outcome = await register(buildRegistration('Meadow#1', OTHER_PHRASE));
  expect(outcome).toMatchObject({ kind: 'refused' });
  await expect.poll(getPaths).toContain('/v1/auth/logout');
});
