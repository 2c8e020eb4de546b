import { getSecureItem, getSecureKeys, removeSecureItem, setSecureItem } from '@/platform/secureStore';
import { storage } from '@/platform/storage';
import { findAccount, resolveActiveAccount } from './accountList';
import type { DeviceAccount, RegistrySnapshot } from './types';

export const AUTH_REGISTRY_STORAGE_KEY = 'vorlix-auth-accounts';
export const AUTH_ACTIVE_USER_ID_KEY = 'vorlix-active-user-id';
/** The request header that names the account. */
export const AUTH_HEADER_ACTIVE_USER_ID = 'x-user-id';
/** The response header that names the account whose session was used. */
export const AUTH_RESPONSE_HEADER_ACTIVE_USER_ID = 'x-user-id';
export const ACCOUNTS_LIMIT_ERROR_MESSAGE = 'You can add up to 5 accounts. Remove one to add another.';

/** The values that are kept in the secure store, never in the registry. */
interface AccountSecrets {
  password?: string;
  accessToken?: string;
}

const SECRETS_KEY_PREFIX = 'account:';

const getSecretsKey = (userId: string): string => SECRETS_KEY_PREFIX + userId;

export function readAccountSecrets(userId: string): AccountSecrets {
  const text = getSecureItem(getSecretsKey(userId));
  if (!text) return {};
  try {
    const { password, accessToken } = JSON.parse(text) as AccountSecrets;
    return { ...(password && { password }), ...(accessToken && { accessToken }) };
  } catch {
    return {};
  }
}

export function writeAccountSecrets(userId: string, { password, accessToken }: AccountSecrets): void {
  const key = getSecretsKey(userId);
  const text = password || accessToken ? JSON.stringify({ password, accessToken }) : null;
  if (text === (getSecureItem(key) ?? null)) return;
  if (text === null) removeSecureItem(key);
  else setSecureItem(key, text);
}

const hasSameSecrets = (account: DeviceAccount, former: DeviceAccount | undefined): boolean =>
  former !== undefined && former.password === account.password && former.accessToken === account.accessToken;

/** Removes the secrets of all other accounts. */
export function removeOtherSecrets(userIds: readonly string[]): void {
  const kept = new Set(userIds.map(getSecretsKey));
  for (const key of getSecureKeys()) {
    if (key.startsWith(SECRETS_KEY_PREFIX) && !kept.has(key)) removeSecureItem(key);
  }
}

const TEXT_FIELDS = [
  'fullName',
  'mainAddress',
  'encryptedSeedPhrase',
  'xpub',
  'password',
  'accessToken',
] as const satisfies (keyof DeviceAccount)[];

/** Drops damaged values, which would otherwise crash the application at each start. */
function restoreAccount(item: DeviceAccount): DeviceAccount {
  const account = { ...item, addedAt: Number(item.addedAt) || 0 };
  for (const field of TEXT_FIELDS) if (typeof account[field] !== 'string') delete account[field];
  return account;
}

/** Reads the stored list, without secrets. Malformed data counts as no accounts. */
export function readStoredAccounts(): DeviceAccount[] {
  try {
    const list: unknown = JSON.parse(storage.getString(AUTH_REGISTRY_STORAGE_KEY) || '[]');
    if (!Array.isArray(list)) return [];
    return list.filter((item) => typeof item?.userId === 'string').map(restoreAccount);
  } catch {
    return [];
  }
}

export const activeUserService = {
  get: (): string | null => storage.getString(AUTH_ACTIVE_USER_ID_KEY) || null,
  set: (userId: string | null): void => {
    if (userId) storage.set(AUTH_ACTIVE_USER_ID_KEY, userId);
    else storage.remove(AUTH_ACTIVE_USER_ID_KEY);
  },
  clear: (): void => {
    storage.remove(AUTH_ACTIVE_USER_ID_KEY);
  },
  /** Returns the stored active account if it is in the list. Otherwise stores and returns the oldest one. */
  resolveActiveUserId: (accounts: readonly DeviceAccount[]): string | null => {
    const stored = activeUserService.get();
    const resolved = resolveActiveAccount(accounts, stored);
    if (resolved !== stored) activeUserService.set(resolved);
    return resolved;
  },
};

/**
 * The device's accounts as they are stored. While the application runs, `state.user` is the master copy and is stored
 * by its reducer. Change accounts through `userActions`, not here.
 */
export const accountsRegistryService = {
  getRegistry: (): RegistrySnapshot => ({
    accounts: readStoredAccounts().map((account) => ({ ...account, ...readAccountSecrets(account.userId) })),
    activeUserId: activeUserService.get(),
  }),

  /**
   * Secrets are written before the list that needs them and removed after it, so that a crash in between loses none.
   * Unchanged secrets are not written again: if the key store failed at the start, it may hold more than was read.
   */
  saveAccounts: (accounts: readonly DeviceAccount[], before: readonly DeviceAccount[] = []): void => {
    const records = accounts.map((account) => {
      if (!hasSameSecrets(account, findAccount(before, account.userId))) {
        writeAccountSecrets(account.userId, account);
      }
      const { password, accessToken, ...record } = account;
      return record;
    });
    storage.set(AUTH_REGISTRY_STORAGE_KEY, JSON.stringify(records));
    removeOtherSecrets(accounts.map(({ userId }) => userId));
  },

  /** The list is removed last. After a crash in between, its accounts can still be signed out. */
  clear: (): void => {
    removeOtherSecrets([]);
    activeUserService.clear();
    storage.remove(AUTH_REGISTRY_STORAGE_KEY);
  },
};
