/*
 * Runs both ways of recovering an account against a local service, with faults set on purpose, and
 * checks which end each one reports. A rule posted to the service's `/rules` spoils one answer,
 * the thunk under test is dispatched to a fresh store, and the resulting `kind` tells whether the
 * change was recognised as having taken place. The service is shared by the whole file and reset
 * before each test, while store and console spies are made anew.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Static imports are evaluated after hoisted code, so the service is up before the modules below
 * load. For the same reason its starter has to be imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { NO_ACCOUNT } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS } from '../../../service/testing/client';
import { totpCode } from '../../../service/world/totp';
import { authApi } from '../authApi';
import { buildWalletCredentialsFromPhrase } from '../credentials/walletCredentials';
import { readProfile } from '../readProfile';
import { signInWithPassword } from '../signIn/signIn';
import { isTokenRefused, restoreWithPhrase, restoreWithToken } from './restoreAccount';

vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
// The callback is dropped, so work put off to the next frame doesn't run in these tests.
vi.stubGlobal('requestAnimationFrame', () => 0);

const CAROL_SECRET = 'JBSWY3DPEHPK3PXP';
/**
 * Twelve words: eleven times `zoo`, each with the space that parts it from the next word, then
 * `wrong`.
 */
const NEW_PHRASE = `${'zoo '.repeat(11)}wrong`;

const forgetCookies = keepCookies();
let store: StoreAccess;

/**
 * The keys come from the same phrase that is sent, as both thunks expect. The `!` holds only for
 * phrases that yield keys.
 */
const restore = (phrase: string, username: string) => {
  const keys = buildWalletCredentialsFromPhrase(phrase, 'Valley#22')!;
  return { account: { userId: '', username }, phrase, keys, wizard: NO_ACCOUNT };
};
const restoreBob = () => store.dispatch(restoreWithPhrase(restore(ACCOUNTS.bob.phrase, 'bob')));

/**
 * The order matters: the first request makes the service issue a code, which is then read through
 * its development route and exchanged together with an authenticator code. `unwrap` throws if the
 * exchange fails, so a test stops here and doesn't go on without a token.
 */
async function getResetToken(): Promise<string> {
  const { initiateRecoveryEmail, verifyRecoveryEmailCode } = authApi.endpoints;
  await store.dispatch(initiateRecoveryEmail.initiate({ username: 'carol' }));
  const { code } = (await service.dev('GET', '/codes?login=carol')).body;
  const codes = { username: 'carol', code, token2fa: totpCode(CAROL_SECRET, Date.now()) };
  return (await store.dispatch(verifyRecoveryEmailCode.initiate(codes)).unwrap()).resetToken;
}

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
});
afterAll(async () => {
  forgetCookies();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await service.close();
});

/**
 * What a second reset with the same token is answered; the text is the one that `restoreWithToken`
 * lists in `whenRepeated`.
 */
const INVALID = { status: 400, body: { error: 'Invalid request' } };

// With `after`, the service carries out the request before the answer is spoilt, so the end must
// be `done`. Without it the request is lost, and the end must be `failed`.
test.each([
  ['whose answer is lost has taken place', { after: true, drop: true }, 'done'],
  ['whose answer is an outage’s has taken place', { after: true, status: 503 }, 'done'],
  ['that the network repeats has taken place', { after: true, ...INVALID }, 'done'],
  ['that never arrives has failed', { drop: true }, 'failed'],
])('a recovery %s', async (_case, answer, kind) => {
  // `times: 1` spoils a single answer, so that later requests, such as the check of the outcome,
  // get through.
  const rule = (path: string) => service.dev('POST', '/rules', { path, times: 1, ...answer });
  await rule('/recovery-email/reset-password');
  const byMail = restoreWithToken(restore(NEW_PHRASE, 'carol'), await getResetToken());
  expect(await store.dispatch(byMail)).toMatchObject({ kind });
  // Recovery by phrase uses no token, so the service accepts the repeated request.
  if ('body' in answer) return;
  // The `$` keeps the rule from matching longer paths that merely contain this one.
  await rule('/v1/auth/recovery$');
  expect(await restoreBob()).toMatchObject({ kind });
});

// The check of `kind` comes first because only a failed end has an `error` to look at.
test('a used token is recognised as refused', async () => {
  const end = await store.dispatch(restoreWithToken(restore(NEW_PHRASE, 'carol'), 'spent'));
  expect(end.kind === 'failed' && isTokenRefused(end.error)).toBe(true);
});

// The lost answer forces a check of the outcome. The log shows that this check didn't sign in by
// phrase, and reading the profile shows that the session from the password sign-in still works.
test('checking a recovery keeps the account’s session on this device', async () => {
  const attempt = { username: 'bob', password: ACCOUNTS.bob.password };
  await store.dispatch(signInWithPassword(attempt, new AbortController().signal));
  await service.dev('POST', '/rules', { path: '/v1/auth/recovery$', times: 1, after: true, drop: true });
  expect(await restoreBob()).toMatchObject({ kind: 'done' });
  expect(await service.log()).not.toContain('POST /v1/auth/sign-in-seed');
  expect(await store.dispatch(readProfile())).toBe(true);
});
