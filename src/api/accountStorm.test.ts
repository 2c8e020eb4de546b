import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('./testing/localService');
  return startLocalService();
});
// Screens can't be rendered in this test.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
vi.stubGlobal('requestAnimationFrame', () => 0);

import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { signInWithPassword } from '@/auth/signIn/signIn';
import { logoutInactiveAccount } from '@/auth/signOut/deviceLogout';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import { userApi } from '@/auth/userApi';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { changePassword } from '@/settings/account/changePassword';
import type { StoreAccess } from '@/store/state';
import { createDice } from '@/testing/dice';
import { hurryClock } from '@/testing/hurriedClock';
import { ACCOUNTS } from '../../service/testing/client';
import { ASK_SERVICE } from './freshAnswers';
import { createTestStore } from './testing/createTestStore';
import { keepCookies } from './testing/keepCookies';

/**
 * Users switch accounts, log out and sign in while answers are late and sessions expire. In any order, the data of one
 * account must never appear in another.
 */
const LOGINS = ['alice', 'bob'] as const;
type LoginName = (typeof LOGINS)[number];

const forgetCookies = keepCookies();
const folderIds = new Map<string, string[]>();

beforeAll(async () => {
  for (const login of LOGINS) {
    const { body } = await service.dev('GET', `/state?user=u_${login}`);
    folderIds.set(`u_${login}`, body.folders.map(({ id }: { id: string }) => id).sort());
  }
});
afterAll(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  forgetCookies();
  await service.close();
});

/** The accounts whose session the service has ended by itself. */
const ended = new Set<string>();
/** All passwords that each account has had, the newest last. */
const passwords: Record<LoginName, string[]> = { alice: [], bob: [] };

const loginOf = (userId: string) => userId.replace('u_', '') as LoginName;

async function signIn({ dispatch }: StoreAccess, login: LoginName): Promise<void> {
  const attempt = { username: login, password: passwords[login].at(-1)! };
  const { kind } = await dispatch(signInWithPassword(attempt, new AbortController().signal));
  // Even if the answer was lost, the service may have replaced the former session.
  if (kind !== 'signed-in') ended.add(`u_${login}`);
}

function choosePassword(login: LoginName): string {
  const password = `Fresh#${passwords[login].length}2025`;
  passwords[login].push(password);
  return password;
}

function changeHere({ dispatch, getState }: StoreAccess): Promise<unknown> {
  const { activeUserId, password } = getState().user;
  const newPassword = choosePassword(loginOf(activeUserId ?? ''));
  return dispatch(changePassword({ currentPassword: password ?? '', newPassword }));
}

/** Changes the password on another device. This one learns of it when it reads the profile. */
async function changeElsewhere(_store: StoreAccess, userId: string): Promise<void> {
  const login = loginOf(userId);
  const { phrase } = ACCOUNTS[login];
  const request = buildRecoveryRequest({ username: login }, phrase, choosePassword(login));
  const device = service.client();
  await device.post('/v1/auth/recovery', request!, await device.ticket()).catch(() => null);
}

/** The possible next steps. A step that takes time returns a promise. */
const STEPS: ((store: StoreAccess, userId: string) => unknown)[] = [
  changeHere,
  changeElsewhere,
  ({ dispatch, getState }, userId) => {
    if (getState().user.activeUserId !== userId) switchActiveAccount(dispatch, userId);
  },
  ({ dispatch }) => dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE)),
  ({ dispatch }) => dispatch(userApi.endpoints.getLocalSessions.initiate(undefined, ASK_SERVICE)),
  ({ dispatch }) => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE)),
  ({ dispatch }) => dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, ASK_SERVICE)),
  ({ dispatch }) => dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
  ({ dispatch }, userId) => dispatch(logoutInactiveAccount(userId)),
  ({ dispatch, getState }) => getState().user.accounts.length > 1 && dispatch(logoutActiveAccount()),
  (_store, userId) => service.dev('POST', '/sessions/expire', { userId, refresh: 'ok' }),
  (_store, userId) => {
    ended.add(userId);
    return service.dev('POST', '/sessions/expire', { userId, refresh: 'refused' });
  },
];
const SLOW_PATHS = [
  'recovery',
  'profile',
  'mailboxes',
  'addresses',
  'refresh',
  'local-sessions',
  'logout',
  'sign-in',
];

function expectOwnDataOnly({ getState }: StoreAccess): void {
  const { user, alias, mailbox } = getState();
  for (const { userId, mainAddress, password, encryptedSeedPhrase } of user.accounts) {
    expect(mainAddress).toBe(ACCOUNTS[loginOf(userId)].address);
    if (!password) continue;
    expect(passwords[loginOf(userId)]).toContain(password);
    // With a password that doesn't open the phrase, the user could read no encrypted mail and would not be asked for
    // another.
    expect(openSeedPhrase(encryptedSeedPhrase ?? '', password)).not.toBeNull();
  }
  for (const userId of folderIds.keys()) {
    const cached = folderColdStartCache.getMailboxes(userId);
    if (cached) expect(cached.map(({ id }) => id).sort()).toEqual(folderIds.get(userId));
  }
  const { activeUserId } = user;
  if (user.data) expect(user.data.id).toBe(activeUserId);
  if (mailbox.data.length > 0) {
    expect(mailbox.data.map(({ id }) => id).sort()).toEqual(folderIds.get(activeUserId ?? ''));
  }
  if (alias.data.length > 0)
    expect(alias.data[0]?.address).toBe(ACCOUNTS[loginOf(activeUserId ?? '')].address);
}

const FAILURES = [
  { status: 503 },
  { status: 429 },
  { status: 403, body: '<html>Blocked by your network</html>' },
  { drop: true },
];

/**
 * A random fault for the next request of a kind. A logout waits three seconds for its answer; some answers come later.
 */
function pickTrouble({ roll, pick }: ReturnType<typeof createDice>) {
  const delayMs = roll() < 0.25 ? 3000 + roll() * 3000 : roll() * 300;
  const failure = roll() < 0.3 ? pick(FAILURES) : {};
  return { path: pick(SLOW_PATHS), times: 1, after: roll() < 0.5, delayMs, ...failure };
}

/** Each account on the device also has a session at the service, unless the service has ended it. */
async function expectLivingSessions({ dispatch, getState }: StoreAccess): Promise<void> {
  for (const { userId } of getState().user.accounts) {
    if (ended.has(userId)) continue;
    if (getState().user.activeUserId !== userId) switchActiveAccount(dispatch, userId);
    const { data } = await dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
    expect(data?.id).toBe(userId);
  }
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'random sequence %i never mixes the data of two accounts',
  async (seed) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const dice = createDice(seed);
    const { roll, pick } = dice;
    await service.reset();
    ended.clear();
    for (const login of LOGINS) passwords[login] = [ACCOUNTS[login].password];
    const store = createTestStore() as unknown as StoreAccess;
    store.dispatch(userActions.clean());
    for (const login of LOGINS) await signIn(store, login);

    const slowDown = hurryClock();
    onTestFinished(slowDown);
    const underWay: unknown[] = [];
    let signingIn: Promise<void> | null = null;
    for (let step = 0; step < 40; step += 1) {
      await service.dev('POST', '/rules', pickTrouble(dice));
      const { accounts } = store.getState().user;
      const missing = LOGINS.find((login) => !accounts.some(({ userId }) => userId === `u_${login}`));
      if (missing && !signingIn && roll() < 0.5) {
        ended.delete(`u_${missing}`);
        signingIn = signIn(store, missing).finally(() => {
          signingIn = null;
        });
        underWay.push(signingIn);
      } else if (accounts.length > 0) {
        underWay.push(pick(STEPS)(store, pick(accounts).userId));
      }
      expectOwnDataOnly(store);
      // Some steps begin while a late answer is still on its way, others after it.
      if (roll() < 0.2) await new Promise((resolve) => setTimeout(resolve, 2000));
    }
    await Promise.all(underWay);
    await service.dev('DELETE', '/rules');
    await service.finishRequests();
    slowDown();
    expectOwnDataOnly(store);
    await expectLivingSessions(store);
  },
);
