/*
 * Runs whole activations against a local service and compares what the member would get: done, an
 * obstacle or an error text. Rules posted to the service make chosen requests fail, and its log
 * shows how often a path was asked for. One service serves all the tests, while its data and the
 * store are renewed before each of them.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is up when the modules under test
 * load. Its own module therefore has to be imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real module loads every screen, and those need a browser page.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
vi.stubGlobal('requestAnimationFrame', () => 0);

import { NO_ACCOUNT } from '@/accounts/accountGuard';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { buildWalletCredentialsFromPhrase } from '../credentials/walletCredentials';
import { activateAccount, describeActivationFailure, findObstacle } from './activateAccount';
import type { ActivationContext } from './checkInvitation';
import { getMemberPhrase } from './memberPhrase';

/** No other account has this phrase, because the service is asked whose it is. */
const PHRASE = `${'zoo '.repeat(11)}wrong`;
const INVITED: ActivationContext = { email: 'noah@acme.example', inviteToken: 'invite-noah' };
const OUTDATED = { status: 409, body: { error: 'Incorrect workspace public key' } };

const forgetCookies = keepCookies();
let store: StoreAccess;

const keys = buildWalletCredentialsFromPhrase(PHRASE, 'Riverbed#31')!;
/** The text that the member reads or the next screen; "done" after the activation. */
const activate = async (context: ActivationContext) => {
  const end = await begin(context);
  if (end.kind !== 'failed') return end.kind;
  return findObstacle(end.error, context) ?? describeActivationFailure(end.error);
};
const begin = (context: ActivationContext) =>
  store.dispatch(activateAccount({ context, phrase: PHRASE, password: 'Riverbed#31', keys }, NO_ACCOUNT));
const countRequests = async (path: string) =>
  (await service.log()).filter((line) => line.includes(path)).length;

beforeEach(async () => {
  await service.reset({ escrow: true });
  store = createTestStore() as unknown as StoreAccess;
});
afterAll(async () => {
  forgetCookies();
  vi.unstubAllGlobals();
  await service.close();
});

test('if the organisation changes its key, the phrase is sent a second time but not a third', async () => {
  // The rule answers twice that the key is outdated. The first activation uses up both answers,
  // one for its attempt and one for its repeat, so the second activation goes through.
  await service.dev('POST', '/rules', { path: '/invite/accept', times: 2, ...OUTDATED });
  expect(await activate(INVITED)).toBe('Something went wrong. Please try again.');
  expect(await countRequests('/invite/accept')).toBe(2);
  expect(await activate(INVITED)).toBe('done');
  expect(store.getState().user).toMatchObject({ activeUserId: 'u_noah', password: 'Riverbed#31' });
});

test('without the organisation’s key no phrase leaves the device', async () => {
  const text = 'Activation is impossible until the owner uploads the escrow key.';
  expect(await activate({ email: INVITED.email, accessToken: 'x' })).toBe(text);
  expect(await countRequests('/member/activate')).toBe(0);
});

// The third row carries a key, since without one the activation would stop before its request and
// never meet the 401. The empty body matters for the 409: with the text about an incorrect key it
// would be a failure to try again, not an obstacle.
test.each<[number, ActivationContext, string]>([
  [410, INVITED, 'expired'],
  [409, INVITED, 'already-activated'],
  [401, { email: INVITED.email, accessToken: 'x', workspacePublicKey: keys.publicKey }, 'session-expired'],
])('a refusal with %i ends the activation of %j', async (status, context, kind) => {
  await service.dev('POST', '/rules', { path: '/(invite/accept|member/activate)', status, body: {} });
  expect(await activate(context)).toBe(kind);
});

test('an activation whose answer is lost has taken place, and is not asked for again', async () => {
  // The service does the work and then drops the answer, so the user id in the store has to come
  // from looking the keys up afterwards.
  await service.dev('POST', '/rules', { path: '/invite/accept', after: true, drop: true });
  expect(await activate(INVITED)).toBe('done');
  expect(await countRequests('/invite/accept')).toBe(1);
  expect(store.getState().user).toMatchObject({ activeUserId: 'u_noah' });
});

test('the next invitation of the same person gets a new phrase, also if the link named another address', async () => {
  const context = { ...INVITED, email: 'noah@home.example' };
  // These words are kept under the link's address, not the account's own. Forgetting the wrong one
  // would hand them out again.
  const { words } = getMemberPhrase(context.email)!;
  expect(await activate(context)).toBe('done');
  expect(getMemberPhrase(context.email)).not.toMatchObject({ words });
});
