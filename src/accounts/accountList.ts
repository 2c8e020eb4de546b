import type { DeviceAccount, LocalSessionRecord, RegistrySnapshot } from './types';

export const MAX_ACCOUNTS_PER_DEVICE = 5;

type FixedField = 'userId' | 'isEnterpriseUser' | 'addedAt';

/** A field with the value `undefined` or `null` is removed. */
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

/** Leaves out the session of an older version that has no id yet: it can't be listed or counted. */
export function getNamedAccounts(accounts: readonly DeviceAccount[]): DeviceAccount[] {
  return accounts.filter(({ userId }) => userId !== '');
}

/**
 * The account that was added first. Only its password can unlock the whole device: a stranger who finds the phone
 * unlocked can add an account, but not an older one.
 */
export const getFirstAccount = (accounts: readonly DeviceAccount[]): DeviceAccount | undefined =>
  sortAccountsByAddedAt(accounts)[0];

/** Later than all present accounts, even if the device's clock was set back, so that the first one stays first. */
const getArrival = (accounts: readonly DeviceAccount[], now: number): number =>
  Math.max(now, ...accounts.map(({ addedAt }) => addedAt + 1));

/** The accounts that the user can switch to, the oldest first. */
export function getOtherAccounts(
  accounts: readonly DeviceAccount[],
  activeUserId: string | null,
): DeviceAccount[] {
  return sortAccountsByAddedAt(getNamedAccounts(accounts)).filter(({ userId }) => userId !== activeUserId);
}

export function canAddAccount(accounts: readonly DeviceAccount[]): boolean {
  return getNamedAccounts(accounts).length < MAX_ACCOUNTS_PER_DEVICE;
}

/** `null` finds the session of an older version that has no id yet. */
export function findAccount(
  accounts: readonly DeviceAccount[],
  userId: string | null,
): DeviceAccount | undefined {
  return accounts.find((account) => account.userId === (userId ?? ''));
}

export const getSessionBegin = ({ signedInAt, addedAt }: DeviceAccount): number => signedInAt ?? addedAt;

/** Receiving an id doesn't change a session. Signing in again begins a new one. */
export function isSameSession(a: DeviceAccount | undefined, b: DeviceAccount | undefined): boolean {
  return a !== undefined && b !== undefined && getSessionBegin(a) === getSessionBegin(b);
}

/** The same for what runs or is open in this window: it goes on when another window signs in to the account again. */
export function isSameStay(a: DeviceAccount | undefined, b: DeviceAccount | undefined): boolean {
  return a !== undefined && b !== undefined && getStayBegin(a) === getStayBegin(b);
}

const getStayBegin = (account: DeviceAccount): number => account.openedWith ?? getSessionBegin(account);

/** The account as another window has stored it. `known` is this window's entry for it. */
export function followStored(stored: DeviceAccount, known: DeviceAccount | undefined): DeviceAccount {
  if (!known || (known.openedWith === undefined && isSameSession(known, stored))) return stored;
  return { ...stored, openedWith: getStayBegin(known) };
}

/**
 * Changes the entry in place, and only the fields that differ, so that an unchanged entry of the store stays the same
 * object.
 */
export function patchAccount(account: DeviceAccount, patch: AccountPatch): void {
  for (const [field, value] of Object.entries(patch)) {
    if (value === undefined || value === null) Reflect.deleteProperty(account, field);
    else if (Reflect.get(account, field) !== value) Reflect.set(account, field, value);
  }
}

/**
 * Finds the account by id, otherwise by main address. An account without an id could be any, so it never matches
 * another entry.
 */
function findSameAccount(
  accounts: readonly DeviceAccount[],
  { userId, mainAddress }: DeviceAccount,
): DeviceAccount | undefined {
  const known = findAccount(accounts, userId);
  if (known || !userId || !mainAddress) return known;
  return accounts.find((account) => account.mainAddress === mainAddress);
}

/**
 * Adds the account or replaces its entry. Above the limit, the first of the other accounts is removed, so a caller that
 * must not lose one checks `canAddAccount` before.
 */
export function upsertInto(accounts: DeviceAccount[], account: DeviceAccount): void {
  const known = findSameAccount(accounts, account);
  if (known) {
    // Two windows that add an account at the same moment may exceed the limit. Signing in again removes none of them.
    patchAccount(known, { ...account, addedAt: known.addedAt });
    return;
  }
  accounts.push({ ...account, addedAt: getArrival(accounts, account.addedAt) });
  while (accounts.length > MAX_ACCOUNTS_PER_DEVICE) {
    accounts.splice(accounts[0]?.userId === account.userId ? 1 : 0, 1);
  }
}

/**
 * The account that was added right after the removed one becomes active. After the newest one, the newest remaining
 * does.
 */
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

/** Returns the wanted account if it exists, otherwise the oldest one. */
export function resolveActiveAccount(
  accounts: readonly DeviceAccount[],
  wanted: string | null,
): string | null {
  if (findAccount(accounts, wanted)) return wanted;
  return sortAccountsByAddedAt(getNamedAccounts(accounts))[0]?.userId ?? null;
}

/**
 * Updates the device's accounts from the sessions that the service lists, and removes those that it no longer lists. It
 * never adds one: after a session that was ended wrongly, the service may name an account again while the next person
 * uses the device. An account that wasn't known yet when the list was asked for stays. So does the active one: its own
 * requests find out whether its session has ended. An account with a token of its own stays too, because the service
 * lists it only in answers to itself.
 */
export function mergeLocalSessions(
  { accounts, activeUserId }: RegistrySnapshot,
  sessions: readonly LocalSessionRecord[],
  accountsWhenAsked: readonly DeviceAccount[],
): DeviceAccount[] {
  const mayLeave = (account: DeviceAccount) =>
    account.userId !== (activeUserId ?? '') &&
    (account.userId === '' || account.accessToken === undefined) &&
    isSameSession(account, findAccount(accountsWhenAsked, account.userId));
  const merged: DeviceAccount[] = [];
  for (const account of accounts) {
    const session = sessions.find(({ userId }) => userId !== '' && userId === account.userId);
    if (session) merged.push(updateFromSession(account, session));
    else if (!mayLeave(account)) merged.push(account);
  }
  return sortAccountsByAddedAt(merged);
}

function updateFromSession(account: DeviceAccount, session: LocalSessionRecord): DeviceAccount {
  const { fullName, mainAddress, subscription, unreadMessagesCount } = session;
  return {
    ...account,
    isEnterpriseUser: session.isEnterprise,
    ...(fullName && { fullName }),
    ...(mainAddress && { mainAddress }),
    ...(subscription && { subscription }),
    ...(unreadMessagesCount !== undefined && { unreadMessagesCount }),
  };
}

/**
 * Makes one window's change in the stored list, which other windows change too. An entry that another window has
 * removed or begun anew stays as that window left it.
 */
export function applyAccountChanges(
  stored: readonly DeviceAccount[],
  before: readonly DeviceAccount[],
  after: readonly DeviceAccount[],
): DeviceAccount[] {
  const isRemoved = (entry: DeviceAccount) =>
    !findAccount(after, entry.userId) && isSameSession(entry, findAccount(before, entry.userId));
  const update = (entry: DeviceAccount): DeviceAccount => {
    const account = findAccount(after, entry.userId);
    const former = findAccount(before, entry.userId);
    if (!account || account === former) return entry;
    if (!isSameSession(former, account)) return account;
    if (!isSameSession(entry, account)) return entry;
    const updated = { ...entry };
    patchAccount(updated, getChanges(former, account));
    return updated;
  };
  const begun = after.filter(
    (account) =>
      !findAccount(stored, account.userId) && !isSameSession(account, findAccount(before, account.userId)),
  );
  return [...stored.filter((entry) => !isRemoved(entry)).map(update), ...begun];
}

function getChanges(former: DeviceAccount | undefined, account: DeviceAccount): AccountPatch {
  const fields = Object.keys({ ...former, ...account }) as (keyof DeviceAccount)[];
  const changed = fields.filter((field) => former?.[field] !== account[field]);
  return Object.fromEntries(changed.map((field) => [field, account[field]]));
}
