import { expect } from 'vitest';
import { findAccount } from '@/accounts/accountList';
import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { matchesPinVerifier } from '@/auth/lock/pin';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { securityActions } from '@/auth/lock/securitySlice';
import { signInWithPassword } from '@/auth/signIn/signIn';
import { logoutInactiveAccount } from '@/auth/signOut/deviceLogout';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import { userApi } from '@/auth/userApi';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { changePassword } from '@/settings/account/changePassword';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS, type TestService } from '../../../service/testing/client';
import { ASK_SERVICE } from '../freshAnswers';
import { createTestStore } from './createTestStore';

export const LOGINS = ['alice', 'bob'] as const;
type LoginName = (typeof LOGINS)[number];

const loginOf = (userId: string) => userId.replace('u_', '') as LoginName;

/** What the users have done, on all devices and in all windows. */
export interface AccountHistory {
  service: TestService;
  /** The accounts whose session the service has ended by itself. */
  ended: Set<string>;
  /** All passwords that each account has had, the newest last. */
  passwords: Record<LoginName, string[]>;
  /** The folders of each user. */
  folderIds: ReadonlyMap<string, string[]>;
}

/** One window of the application, with what its user can do there. A test loads this module once for each window. */
export function openAccountWindow({ service, ended, passwords, folderIds }: AccountHistory) {
  const store = createTestStore() as unknown as StoreAccess;
  const { dispatch, getState } = store;

  async function signIn(login: LoginName): Promise<void> {
    ended.delete(`u_${login}`);
    const attempt = { username: login, password: passwords[login].at(-1)! };
    const { kind } = await dispatch(signInWithPassword(attempt, new AbortController().signal));
    // Even if the answer was lost, the service may have replaced the former session.
    if (kind !== 'signed-in') ended.add(`u_${login}`);
    // The mailbox asks for it when it opens.
    else await listSessions();
  }

  function choosePassword(login: LoginName): string {
    const password = `Fresh#${passwords[login].length}2025`;
    passwords[login].push(password);
    return password;
  }

  function changeHere(): Promise<unknown> {
    const { activeUserId, password } = getState().user;
    const newPassword = choosePassword(loginOf(activeUserId ?? ''));
    return dispatch(changePassword({ currentPassword: password ?? '', newPassword }));
  }

  /** Changes the password on another device. This one learns of it when it reads the profile. */
  async function changeElsewhere(userId: string): Promise<void> {
    const login = loginOf(userId);
    const { phrase } = ACCOUNTS[login];
    const request = buildRecoveryRequest({ username: login }, phrase, choosePassword(login));
    const device = service.client();
    await device.post('/v1/auth/recovery', request!, await device.ticket()).catch(() => null);
  }

  function switchTo(userId: string): void {
    if (getState().user.activeUserId !== userId) switchActiveAccount(dispatch, userId);
  }

  const readProfile = () => dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  const listSessions = () => dispatch(userApi.endpoints.getLocalSessions.initiate(undefined, ASK_SERVICE));

  /** The possible next steps. A step that takes time returns a promise. */
  const steps: ((userId: string) => unknown)[] = [
    changeHere,
    changeElsewhere,
    switchTo,
    readProfile,
    listSessions,
    () => dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE)),
    () => dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, ASK_SERVICE)),
    () => dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
    (userId) => dispatch(logoutInactiveAccount(userId)),
    () => getState().user.accounts.length > 1 && dispatch(logoutActiveAccount()),
    (userId) => service.dev('POST', '/sessions/expire', { userId, refresh: 'ok' }),
    (userId) => {
      ended.add(userId);
      return service.dev('POST', '/sessions/expire', { userId, refresh: 'refused' });
    },
  ];

  function expectOwnDataOnly(): void {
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

  /** Each account on the device also has a session at the service, unless the service has ended it. */
  async function expectLivingSessions(): Promise<void> {
    for (const { userId } of getState().user.accounts) {
      if (ended.has(userId)) continue;
      switchTo(userId);
      const { data } = await readProfile();
      expect(data?.id).toBe(userId);
    }
  }

  return {
    store,
    steps,
    signIn,
    switchTo,
    readProfile,
    logOut: () => dispatch(logoutActiveAccount()),
    forgetAccounts: () => dispatch(userActions.clean()),
    setPin: (pin: string) => dispatch(securityActions.setPinCode(pin)),
    lock: () => dispatch(securityActions.setPinChecked(false)),
    /** False if the window refuses the PIN. */
    unlock(pin: string): boolean {
      const isRight = matchesPinVerifier(pin, securitySelectors.getPinCode(getState()));
      if (isRight) dispatch(securityActions.setPinChecked(true));
      return isRight;
    },
    isLocked: () => securitySelectors.isLockShown(getState()),
    has: (userId: string) => findAccount(getState().user.accounts, userId) !== undefined,
    expectOwnDataOnly,
    expectLivingSessions,
  };
}

export type AccountWindow = ReturnType<typeof openAccountWindow>;
