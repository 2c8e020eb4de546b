import { storage } from '@/platform/storage';
import { buildDeviceAccount, findAccount } from './accountList';
import {
  accountsRegistryService,
  activeUserService,
  readAccountSecrets,
  readStoredAccounts,
  removeOtherSecrets,
  writeAccountSecrets,
} from './registry';
import type { AuthState, RegistrySnapshot } from './types';

const PHRASES_KEY = 'vorlix-phrases';
const XPUB_KEY = 'vorlix-xpub';
/** Keys of earlier versions. This version never writes them. */
const SESSION_ID_KEY = 'vorlix-session-id';
const PLAIN_PASSWORD_KEY = 'vorlix-password';
const PLAIN_TOKEN_KEY = 'vorlix-token';

/** The secrets of the active account, or of the session of an older version that has no id yet. */
function readCurrentSecrets() {
  return readAccountSecrets(activeUserService.get() ?? '');
}

const getToken = (): string | null => readCurrentSecrets().accessToken ?? null;
const getPassword = (): string | null => readCurrentSecrets().password ?? null;
const getPhrases = (): string | null => storage.getString(PHRASES_KEY) || null;
const getXpub = (): string | null => storage.getString(XPUB_KEY) || null;

/** Earlier versions kept passwords and tokens in plain storage. */
function moveSecretsToSecureStore(): void {
  if (readStoredAccounts().some((account) => account.password || account.accessToken)) {
    accountsRegistryService.saveAccounts(accountsRegistryService.getRegistry().accounts);
  }
  const password = storage.getString(PLAIN_PASSWORD_KEY);
  const accessToken = storage.getString(PLAIN_TOKEN_KEY);
  if (password === undefined && accessToken === undefined) return;
  writeAccountSecrets(activeUserService.get() ?? '', { password, accessToken, ...readCurrentSecrets() });
  storage.remove(PLAIN_PASSWORD_KEY);
  storage.remove(PLAIN_TOKEN_KEY);
}

/** Adds the session of an earlier version, which knew only one account, to the registry. */
function migrateLegacyAuthStorage(): RegistrySnapshot {
  moveSecretsToSecureStore();
  const { accounts } = accountsRegistryService.getRegistry();
  if (accounts.length > 0) {
    return { accounts, activeUserId: activeUserService.resolveActiveUserId(accounts) };
  }
  const accessToken = getToken();
  if (!accessToken || accessToken === 'null') return { accounts: [], activeUserId: null };
  const legacy = buildDeviceAccount({
    userId: '',
    encryptedSeedPhrase: getPhrases() ?? undefined,
    xpub: getXpub() ?? undefined,
    password: getPassword() ?? undefined,
    accessToken,
    isEnterpriseUser: false,
  });
  accountsRegistryService.saveAccounts([legacy]);
  return { accounts: [legacy], activeUserId: null };
}

/** A sign-in or logout that was interrupted may leave secrets without an account. Removes them. */
function forgetStrangers(): void {
  // An empty storage may be a temporary failure. The secrets then stay.
  if (storage.getAllKeys().length === 0) return;
  // '' is the session of an older version, which may not be in the registry yet.
  removeOtherSecrets(['', ...readStoredAccounts().map(({ userId }) => userId)]);
}

type SessionValues = Pick<AuthState, 'token' | 'phrases' | 'xpub' | 'password'>;

/** The active account's values that the state holds directly. */
export function getSessionValues({
  accounts,
  activeUserId,
}: Pick<AuthState, 'accounts' | 'activeUserId'>): SessionValues {
  const account = findAccount(accounts, activeUserId);
  return {
    token: account?.accessToken ?? null,
    phrases: account?.encryptedSeedPhrase ?? null,
    xpub: account?.xpub ?? null,
    password: account?.password ?? null,
  };
}

/** Never throws. If the storage can't be read, the application starts signed out. */
export function loadAuthState(): AuthState {
  let registry: RegistrySnapshot = { accounts: [], activeUserId: null };
  try {
    forgetStrangers();
    registry = migrateLegacyAuthStorage();
  } catch (error) {
    console.error('[Accounts] The stored accounts could not be read:', error);
  }
  return { data: null, ...registry, ...getSessionValues(registry), isValidating: false, isLoading: false };
}

function storeText(key: string, value: string | null): void {
  if (value) storage.set(key, value);
  else storage.remove(key);
}

/** Stores what has changed. If that fails, the application goes on; only the next start lacks the accounts. */
export function storeAuthState(before: AuthState, after: AuthState): void {
  try {
    if (after.accounts !== before.accounts)
      accountsRegistryService.saveAccounts(after.accounts, before.accounts);
    if (after.activeUserId !== before.activeUserId) activeUserService.set(after.activeUserId);
    if (after.phrases !== before.phrases) storeText(PHRASES_KEY, after.phrases);
    if (after.xpub !== before.xpub) storeText(XPUB_KEY, after.xpub);
  } catch (error) {
    console.error('[Accounts] The accounts could not be stored:', error);
  }
}

export function clearStoredAuth(): void {
  try {
    for (const key of [PHRASES_KEY, XPUB_KEY, SESSION_ID_KEY]) storage.remove(key);
    accountsRegistryService.clear();
  } catch (error) {
    console.error('[Accounts] The stored accounts could not be removed:', error);
  }
}
