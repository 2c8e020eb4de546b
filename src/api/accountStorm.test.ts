import { afterAll, beforeAll, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('./testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { resetStoreForAccountSwitch, switchActiveAccount } from '@/accounts/resets';
import { aliasApi } from '@/addresses/aliasApi';
import { authApi } from '@/auth/authApi';
import { logoutInactiveAccount } from '@/auth/signOut/deviceLogout';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import { userApi } from '@/auth/userApi';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { folderColdStartCache } from '@/mail/lists/folderColdStartCache';
import { createDice } from '@/testing/dice';
import { ACCOUNTS } from '../../service/testing/client';
import { ANEW } from './anew';
import { createTestStore } from './testing/createTestStore';
import { keepCookies } from './testing/keepCookies';

/**
 * People switch, log out and sign in while answers are late and sessions run out. Whatever the order, nothing of one
 * account may ever be found with another.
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
  forgetCookies();
  await service.close();
});

type Store = ReturnType<typeof createTestStore>;

async function signIn({ dispatch }: Store, login: LoginName): Promise<void> {
  const { password } = ACCOUNTS[login];
  const request = {
    isEnterprise: false,
    username: login,
    password: hashSHA256(password),
    deviceId: 'storm',
    platform: 'android',
  } as const;
  const { data } = await dispatch(authApi.endpoints.login.initiate(request, { track: false }));
  resetStoreForAccountSwitch(dispatch);
  dispatch(
    userActions.registerAuthSession({ userId: data?.id ?? '', mainAddress: data?.user?.address, password }),
  );
  dispatch(userActions.clearUserData());
}

/** Everything that may happen next. What takes time gives its end. */
const STEPS: ((store: Store, userId: string) => unknown)[] = [
  ({ dispatch, getState }, userId) => {
    if (getState().user.activeUserId !== userId) switchActiveAccount(dispatch, userId);
  },
  ({ dispatch }) => dispatch(userApi.endpoints.getProfile.initiate(undefined, ANEW)),
  ({ dispatch }) => dispatch(userApi.endpoints.getLocalSessions.initiate(undefined, ANEW)),
  ({ dispatch }) => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW)),
  ({ dispatch }) => dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, ANEW)),
  ({ dispatch }) => dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
  ({ dispatch }, userId) => dispatch(logoutInactiveAccount(userId)),
  ({ dispatch, getState }) => getState().user.accounts.length > 1 && dispatch(logoutActiveAccount()),
  (_store, userId) => service.dev('POST', '/sessions/expire', { userId, refresh: 'ok' }),
  (_store, userId) => service.dev('POST', '/sessions/expire', { userId, refresh: 'refused' }),
];
const SLOW_PATHS = ['profile', 'mailboxes', 'addresses', 'refresh', 'local-sessions', 'logout'];

function expectNobodyElses({ getState }: Store): void {
  const { user, alias, mailbox } = getState();
  const loginOf = (userId: string) => userId.replace('u_', '') as LoginName;
  for (const { userId, mainAddress, password } of user.accounts) {
    const { address, password: own } = ACCOUNTS[loginOf(userId)];
    expect(mainAddress).toBe(address);
    if (password) expect(password).toBe(own);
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

test.each([1, 2, 3, 4, 5, 6, 7, 8])('nothing lands with the wrong account in storm %i', async (seed) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { roll, pick } = createDice(seed);
  await service.reset();
  const store = createTestStore();
  store.dispatch(userActions.clean());
  for (const login of LOGINS) await signIn(store, login);

  const underWay: unknown[] = [];
  for (let step = 0; step < 30; step += 1) {
    const late = { path: pick(SLOW_PATHS), delayMs: roll() * 80, times: 1, after: roll() < 0.5 };
    await service.dev('POST', '/rules', late);
    const { accounts } = store.getState().user;
    const missing = LOGINS.find((login) => !accounts.some(({ userId }) => userId === `u_${login}`));
    if (missing && roll() < 0.3) underWay.push(signIn(store, missing));
    else if (accounts.length > 0) underWay.push(pick(STEPS)(store, pick(accounts).userId));
    expectNobodyElses(store);
  }
  await Promise.all(underWay);
  expectNobodyElses(store);
});
