/*
 * Lets answers of the service arrive after the user has moved on, and checks that they don't harm
 * the newer session or its keys. Rules set on a local service hold or slow down chosen answers,
 * while the application's real sign-in, logout and recovery run against it. Each test starts an
 * old request, begins something new, lets the old answer through, and then reads the profile or
 * the store.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real module loads every screen, and those need a browser page.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
// Callbacks given to it are dropped, since the stub never calls them.
vi.stubGlobal('requestAnimationFrame', () => 0);

import { openSeedPhrase } from '@/accounts/keys';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { recoverWithPhrase } from '../recovery/recoverWithPhrase';
import { signInWithPassword } from '../signIn/signIn';
import { userApi } from '../userApi';
import { dropResetAccount } from './deviceLogout';
import { logoutActiveAccount } from './logout';
import { readUntoldLogouts } from './untoldLogouts';

const forgetCookies = keepCookies();
let store: StoreAccess;

const signIn = () =>
  store.dispatch(
    signInWithPassword({ username: 'alice', password: 'Vorlix#2024' }, new AbortController().signal),
  );
const readProfile = () => store.dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
/** The service does the work at once, but sends its answer only after the rules are removed. */
const holdAnswers = (path: string) => service.dev('POST', '/rules', { path, after: true, hold: true });
const isAsked = async (path: string) => (await service.log()).includes(`POST ${path}`);

/** Logs out while the service doesn't answer. Fake timers skip the wait. */
async function logOutOverDeadLine(heldPath: string): Promise<void> {
  // Only these two are faked. `setImmediate` stays real, because the loop below needs it to let
  // the requests proceed.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const leaving = store.dispatch(logoutActiveAccount());
  // The time may jump only once the held request has reached the service; otherwise the logout
  // could give up before sending it, and no late answer would exist.
  while (!(await isAsked(heldPath))) await new Promise(setImmediate);
  // The logout has to give up within these 3000 ms: no faked timer fires afterwards, so `leaving`
  // would hang.
  await vi.advanceTimersByTimeAsync(3000);
  await leaving;
  vi.useRealTimers();
}

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await service.reset();
  store = createTestStore() as unknown as StoreAccess;
  await signIn();
});
afterAll(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  forgetCookies();
  await service.close();
});

test.each(['/v1/auth/logout', '/v1/auth/refresh'])(
  'a late answer to %s does not end the session that the user has begun since',
  async (path) => {
    if (path.endsWith('refresh')) {
      await service.dev('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'ok' });
    }
    await holdAnswers(path);
    // Not awaited until the rules are gone, since it may itself depend on the held answer.
    const before = readProfile();
    await logOutOverDeadLine(path);
    expect(store.getState().user.accounts).toEqual([]);

    expect(await signIn()).toMatchObject({ kind: 'signed-in' });
    expect(readUntoldLogouts()).toEqual([]);
    // Releases the held answer, now that a new session of the same user exists.
    await service.dev('DELETE', '/rules');
    await before;
    // Asks the service again, because a store that looks signed in doesn't prove that the session
    // still works there.
    expect((await readProfile()).data).toMatchObject({ id: 'u_alice' });
    expect(store.getState().user).toMatchObject({
      activeUserId: 'u_alice',
      accounts: [{ userId: 'u_alice' }],
    });
  },
);

test('a session that begins on a slow network survives the end of the former one', async () => {
  // The former session's renewal is answered after 300 ms, while the new sign-in is still
  // trickling in at 1000 bytes a second, so the two overlap.
  await service.dev('POST', '/rules', { path: '/v1/auth/refresh', after: true, delayMs: 300 });
  await service.dev('POST', '/rules', { path: '/v1/auth/sign-in', after: true, bytesPerSecond: 1000 });
  // Returns at once and ends the old session in the background, so the sign-in below starts while
  // that is still going on.
  store.dispatch(dropResetAccount({ userId: 'u_alice', username: 'alice' }));
  expect(await signIn()).toMatchObject({ kind: 'signed-in' });
  await service.finishRequests();
  expect((await readProfile()).data).toMatchObject({ id: 'u_alice' });
});

test('a profile from before a new password does not bring back the phrase under the old one', async () => {
  await holdAnswers('/v1/users/profile');
  const before = readProfile();
  // The request must be at the service before the password changes. Only then does the held answer
  // contain the phrase encrypted under the old one.
  await expect.poll(service.log).toContain('GET /v1/users/profile');
  const phrase = `${'abandon '.repeat(11)}about`;
  await store.dispatch(recoverWithPhrase({ username: 'alice', phrase, newPassword: 'Vorlix#2027' }));
  await service.dev('DELETE', '/rules');
  await before;

  const { phrases, password, data } = store.getState().user;
  // Phrase and password must fit together: an old phrase beside the new password could not be
  // opened.
  expect(openSeedPhrase(phrases ?? '', password ?? '')).toBe(phrase);
  expect(data).toMatchObject({ name: 'Alice Hart', encryptedSeedPhrase: phrases });
});
