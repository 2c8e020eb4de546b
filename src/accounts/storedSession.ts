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
/** Left by earlier versions; these are only ever removed. */
const SESSION_ID_KEY = 'vorlix-session-id';
const PLAIN_PASSWORD_KEY = 'vorlix-password';
const PLAIN_TOKEN_KEY = 'vorlix-token';

/** The current account is the stored active one, or the session of an older version that has no id yet. */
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

/** Brings a session of an earlier version, which knew one account only, into the registry. */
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

/** A sign-in or a logout that was cut off leaves secrets that no account stands for. */
function forgetStrangers(): void {
  // Without a single value the storage may be out of order for once.
  if (storage.getAllKeys().length === 0) return;
  // The session of an older version may not be in the registry yet.
  removeOtherSecrets(['', ...readStoredAccounts().map(({ userId }) => userId)]);
}

type SessionValues = Pick<AuthState, 'token' | 'phrases' | 'xpub' | 'password'>;

/** What the state holds of the active account beside its entry. */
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

/** Never fails: a device whose storage cannot be read starts signed out. */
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

/** Writes what differs. A failing store costs the next start its accounts, not this run. */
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
