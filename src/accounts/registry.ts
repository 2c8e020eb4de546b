import {
  getSecureItem,
  getSecureKeys,
  isSecureItemUnread,
  removeSecureItem,
  setSecureItem,
} from '@/platform/secureStore';
import { isStorageShared, removeForAll, writeBesideOthers } from '@/platform/sharedValues';
import { storage } from '@/platform/storage';
import { applyAccountChanges, findAccount, isSameSession, resolveActiveAccount } from './accountList';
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

/**
 * Unchanged secrets are not written again: if the key store failed at the start, it may hold more than was read. A
 * secret that is forgotten here stays if another window has replaced it since.
 */
function storeSecrets(account: DeviceAccount, former: DeviceAccount | undefined): void {
  const isSame = (field: keyof AccountSecrets) => former?.[field] === account[field];
  if (former && isSame('password') && isSame('accessToken')) return;
  const stored = readAccountSecrets(account.userId);
  const choose = (field: keyof AccountSecrets) => {
    const isReplaced = former?.[field] !== undefined && stored[field] !== former[field];
    return account[field] ?? (isReplaced ? stored[field] : undefined);
  };
  writeAccountSecrets(account.userId, {
    password: choose('password'),
    accessToken: choose('accessToken'),
  });
}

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

/** Undefined if the list is malformed or can't be read. */
function readList(): DeviceAccount[] | undefined {
  try {
    const list: unknown = JSON.parse(storage.getString(AUTH_REGISTRY_STORAGE_KEY) || '[]');
    if (!Array.isArray(list)) return undefined;
    return list.filter((item) => typeof item?.userId === 'string').map(restoreAccount);
  } catch {
    return undefined;
  }
}

/** Reads the stored list, without secrets. Malformed data counts as no accounts. */
export const readStoredAccounts = (): DeviceAccount[] => readList() ?? [];

/**
 * The accounts that this and other windows have stored. `known` are those of this window: it keeps their secrets until
 * it has decrypted the stored ones. Undefined if the storage can't be read, or is empty: that may be a temporary
 * failure.
 */
export function readSharedAccounts(known: readonly DeviceAccount[]): DeviceAccount[] | undefined {
  const list = readList();
  if (!list || storage.getAllKeys().length === 0) return undefined;
  return list.map((record) => {
    const { userId } = record;
    const own = findAccount(known, userId);
    if (!isSecureItemUnread(getSecretsKey(userId))) return { ...record, ...readAccountSecrets(userId) };
    if (!own || !isSameSession(own, record)) return record;
    const { password, accessToken } = own;
    return { ...record, ...(password && { password }), ...(accessToken && { accessToken }) };
  });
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

function writeList(accounts: readonly DeviceAccount[]): void {
  const text = JSON.stringify(accounts.map(({ password, accessToken, openedWith, ...record }) => record));
  if (text !== storage.getString(AUTH_REGISTRY_STORAGE_KEY)) storage.set(AUTH_REGISTRY_STORAGE_KEY, text);
}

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
   * Stores what has changed since `before`. Secrets are written before the list that needs them and removed after it,
   * so that a crash in between loses none.
   */
  saveAccounts: (accounts: readonly DeviceAccount[], before: readonly DeviceAccount[] = []): void => {
    for (const account of accounts) storeSecrets(account, findAccount(before, account.userId));
    writeBesideOthers(AUTH_REGISTRY_STORAGE_KEY, () => {
      // Where there are no other windows, entries that this one doesn't know are remains.
      const stored = isStorageShared() ? readList() : undefined;
      writeList(stored ? applyAccountChanges(stored, before, accounts) : accounts);
    });
    removeOtherSecrets([...accounts, ...readStoredAccounts()].map(({ userId }) => userId));
  },

  /** The list is removed last. After a crash in between, its accounts can still be signed out. */
  clear: (): void => {
    removeOtherSecrets([]);
    activeUserService.clear();
    removeForAll(AUTH_REGISTRY_STORAGE_KEY, () => storage.remove(AUTH_REGISTRY_STORAGE_KEY));
  },
};
