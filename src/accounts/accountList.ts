import type { DeviceAccount, LocalSessionRecord, RegistrySnapshot } from './types';

export const MAX_ACCOUNTS_PER_DEVICE = 5;

type FixedField = 'userId' | 'isEnterpriseUser' | 'addedAt';

/** A field that is named without a value is removed. */
export type AccountPatch = Partial<Pick<DeviceAccount, FixedField>> & {
  [Field in Exclude<keyof DeviceAccount, FixedField>]?: DeviceAccount[Field] | null;
};

export function buildDeviceAccount(
  record: Omit<DeviceAccount, 'addedAt'> & { addedAt?: number },
): DeviceAccount {
  return { ...record, addedAt: record.addedAt ?? Date.now() };
}

export function sortAccountsByAddedAt(accounts: readonly DeviceAccount[]): DeviceAccount[] {
  return [...accounts].sort((a, b) => a.addedAt - b.addedAt);
}

/** An account of an older version that has not learned its id can be neither listed nor counted. */
export function getNamedAccounts(accounts: readonly DeviceAccount[]): DeviceAccount[] {
  return accounts.filter(({ userId }) => userId !== '');
}

/**
 * The one that has been here longest. Whoever finds the phone unlocked can add an account to it, but none that was here
 * before the others: so its password alone speaks for the whole device.
 */
export const getFirstAccount = (accounts: readonly DeviceAccount[]): DeviceAccount | undefined =>
  sortAccountsByAddedAt(accounts)[0];

/** Behind all that are here, also when the clock was set back: the first one stays the first. */
const getArrival = (accounts: readonly DeviceAccount[], now: number): number =>
  Math.max(now, ...accounts.map(({ addedAt }) => addedAt + 1));

/** Those that the user can switch to, the oldest first. */
export function getOtherAccounts(
  accounts: readonly DeviceAccount[],
  activeUserId: string | null,
): DeviceAccount[] {
  return sortAccountsByAddedAt(getNamedAccounts(accounts)).filter(({ userId }) => userId !== activeUserId);
}

export function canAddAccount(accounts: readonly DeviceAccount[]): boolean {
  return getNamedAccounts(accounts).length < MAX_ACCOUNTS_PER_DEVICE;
}

/** No id stands for the account of an older version that has not learned its own yet. */
export function findAccount(
  accounts: readonly DeviceAccount[],
  userId: string | null,
): DeviceAccount | undefined {
  return accounts.find((account) => account.userId === (userId ?? ''));
}

export const getSessionBegin = ({ signedInAt, addedAt }: DeviceAccount): number => signedInAt ?? addedAt;

/** An account keeps its session when it learns its id, and begins another when the user signs in to it anew. */
export function isSameSession(a: DeviceAccount | undefined, b: DeviceAccount | undefined): boolean {
  return a !== undefined && b !== undefined && getSessionBegin(a) === getSessionBegin(b);
}

/** Changes the entry in place, and only where it differs: an unchanged entry of the store stays the same object. */
export function patchAccount(account: DeviceAccount, patch: AccountPatch): void {
  for (const [field, value] of Object.entries(patch)) {
    if (value === undefined || value === null) Reflect.deleteProperty(account, field);
    else if (Reflect.get(account, field) !== value) Reflect.set(account, field, value);
  }
}

/** By id, else by main address; an account without an id may be anyone's and never takes over another's entry. */
function findSameAccount(
  accounts: readonly DeviceAccount[],
  { userId, mainAddress }: DeviceAccount,
): DeviceAccount | undefined {
  const known = findAccount(accounts, userId);
  if (known || !userId || !mainAddress) return known;
  return accounts.find((account) => account.mainAddress === mainAddress);
}

/**
 * Adds the account, or renews the entry that already stands for it. Beyond the limit the first of the others drop
 * out, so a caller that must not lose one asks for room before.
 */
export function upsertInto(accounts: DeviceAccount[], account: DeviceAccount): void {
  const known = findSameAccount(accounts, account);
  if (known) patchAccount(known, { ...account, addedAt: known.addedAt });
  else accounts.push({ ...account, addedAt: getArrival(accounts, account.addedAt) });
  while (accounts.length > MAX_ACCOUNTS_PER_DEVICE) {
    accounts.splice(accounts[0]?.userId === account.userId ? 1 : 0, 1);
  }
}

/** The account that follows the removed one in age takes its place; for the youngest, the youngest that remains. */
export function resolveNextActiveUserId(
  removedActiveId: string | null,
  before: readonly DeviceAccount[],
  after: readonly DeviceAccount[],
): string | null {
  const remaining = sortAccountsByAddedAt(after);
  const position = sortAccountsByAddedAt(before).findIndex((account) => account.userId === removedActiveId);
  const next = remaining[Math.min(Math.max(position, 0), remaining.length - 1)];
  return next?.userId || null;
}

/**
 * The wanted account when it is there, also the one that has no id yet, else the one that has been on the device the
 * longest.
 */
export function resolveActiveAccount(
  accounts: readonly DeviceAccount[],
  wanted: string | null,
): string | null {
  if (findAccount(accounts, wanted)) return wanted;
  return sortAccountsByAddedAt(getNamedAccounts(accounts))[0]?.userId ?? null;
}

/**
 * The device's accounts after the service listed its sessions. Accounts that it no longer lists drop out, but never
 * the active one: its own requests find out whether its session has ended. An account with a token of its own stays as
 * well: the service lists it only when it asks for itself.
 */
export function mergeLocalSessions(
  { accounts, activeUserId }: RegistrySnapshot,
  sessions: readonly LocalSessionRecord[],
  accountsWhenAsked: readonly DeviceAccount[],
): DeviceAccount[] {
  const merged = new Map<string, DeviceAccount>();
  for (const account of accounts) {
    const hasOwnToken = account.userId !== '' && account.accessToken !== undefined;
    if (hasOwnToken || account.userId === (activeUserId ?? '')) merged.set(account.userId, account);
  }
  for (const session of sessions) {
    const known = findAccount(accounts, session.userId);
    const hasLeftMeanwhile = !known && findAccount(accountsWhenAsked, session.userId) !== undefined;
    if (!session.userId || hasLeftMeanwhile) continue;
    const entry: DeviceAccount = {
      ...known,
      userId: session.userId,
      isEnterpriseUser: session.isEnterprise,
      addedAt: known?.addedAt ?? getArrival([...accounts, ...merged.values()], Date.now()),
    };
    const { fullName, mainAddress, subscription, unreadMessagesCount } = session;
    if (fullName) entry.fullName = fullName;
    if (mainAddress) entry.mainAddress = mainAddress;
    if (subscription) entry.subscription = subscription;
    if (unreadMessagesCount !== undefined) entry.unreadMessagesCount = unreadMessagesCount;
    merged.set(session.userId, entry);
  }
  return sortAccountsByAddedAt([...merged.values()]);
}
