import * as v from 'valibot';
import { getDeviceKey } from '@/accounts/deviceKey';
import { decryptAES256CBC, encryptAES256CBC } from '@/accounts/keys/aes';
import type { ProfileSwitch } from '@/accounts/profileSwitches';
import { storeSurely } from '@/platform/deviceCache';
import { runWhenIdle } from '@/platform/idle';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';
import { removeSecureItem } from '@/platform/secureStore';
import type { AliasRecord, SignatureRecord } from '../types';

/** An address that the account had. Mail that was sealed for it opens only with the key at its `derivePath`. */
export type FormerAddress = Pick<AliasRecord, 'id' | 'address' | 'derivePath'>;

/** What the service has said of an account. A missing part has never been read on this device. */
export interface AccountMemory {
  /** All addresses, hidden ones too. */
  addresses?: readonly AliasRecord[];
  signatures?: readonly SignatureRecord[];
  settings?: Record<ProfileSwitch, boolean>;
  formerAddresses: readonly FormerAddress[];
}

type Answer = Omit<AccountMemory, 'formerAddresses'>;

/** The start loads this file, so the schema is made at its first use. */
function isMemory(value: unknown): boolean {
  const address = v.looseObject({ id: v.string(), address: v.string() });
  const signature = v.looseObject({ id: v.string(), content: v.string(), aliases: v.array(v.string()) });
  const memory = v.looseObject({
    addresses: v.optional(v.array(address)),
    signatures: v.optional(v.array(signature)),
    settings: v.optional(v.looseObject({})),
    formerAddresses: v.array(address),
  });
  return v.is(memory, value);
}

const NOTHING: AccountMemory = { formerAddresses: [] };

const getKeyName = (account: string) => `account-memory:${account}`;

let opened: KeyValueStore | undefined;
function getStore(): KeyValueStore {
  opened ??= openKeyValueStore('account-memory');
  return opened;
}

/** What has been read from the device, with the answers since then. */
const memories = new Map<string, AccountMemory>();
const unsaved = new Map<string, AccountMemory>();

function read(account: string): AccountMemory {
  const sealed = getStore().getString(account);
  if (!sealed) return NOTHING;
  const key = getDeviceKey(getKeyName(account));
  try {
    const memory = JSON.parse(decryptAES256CBC(sealed, key));
    return isMemory(memory) ? memory : NOTHING;
  } catch {
    return NOTHING;
  }
}

/** An address that leaves the list has been deleted, here or on another device. */
function learn(memory: AccountMemory, answer: Partial<AccountMemory>): AccountMemory {
  const next = { ...memory, ...answer };
  const present = new Set(next.addresses?.map(({ id }) => id));
  const former = new Map<string, FormerAddress>();
  const known = [memory.formerAddresses, answer.formerAddresses ?? [], memory.addresses ?? []].flat();
  for (const { id, address, derivePath } of known) {
    if (!present.has(id)) former.set(id, { id, address, derivePath });
  }
  return { ...next, formerAddresses: [...former.values()] };
}

/** What the service last said of the account. It is read from the device when it is first needed. */
export function recall(account: string | null | undefined): AccountMemory {
  if (!account) return NOTHING;
  const known = memories.get(account);
  if (known) return known;
  let memory = NOTHING;
  try {
    memory = read(account);
  } catch (error) {
    console.warn('[Addresses] What the device knows of the account can’t be read:', error);
  }
  memory = learn(memory, unsaved.get(account) ?? {});
  memories.set(account, memory);
  return memory;
}

/** Keeps an answer for the time when the service can't be asked. */
export function remember(account: string | null | undefined, answer: Answer): void {
  if (!account) return;
  const memory = memories.get(account);
  if (memory) memories.set(account, learn(memory, answer));
  const isWaiting = unsaved.has(account);
  unsaved.set(account, learn(unsaved.get(account) ?? NOTHING, answer));
  if (!isWaiting) runWhenIdle(() => save(account));
}

function save(account: string): void {
  const answer = unsaved.get(account);
  // The account may have left the device meanwhile.
  if (!answer) return;
  unsaved.delete(account);
  try {
    // Read again, because other windows write here, too.
    const stored = read(account);
    const next = learn(stored, answer);
    if (JSON.stringify(next) === JSON.stringify(stored)) return;
    const sealed = encryptAES256CBC(JSON.stringify(next), getDeviceKey(getKeyName(account)));
    storeSurely(() => getStore().set(account, sealed));
  } catch (error) {
    console.warn('[Addresses] What is known of the account can’t be stored:', error);
  }
}

/** For `forgetWithAccounts`. */
export const accountMemory = {
  isLasting: true,
  removeAccount(account: string): void {
    memories.delete(account);
    unsaved.delete(account);
    try {
      if (getStore().getString(account) === undefined) return;
      getStore().remove(account);
      removeSecureItem(getKeyName(account));
    } catch (error) {
      console.warn('[Addresses] What the device knows of an account can’t be removed:', error);
    }
  },
  clear(): void {
    for (const account of new Set([...getStoredAccounts(), ...memories.keys(), ...unsaved.keys()])) {
      accountMemory.removeAccount(account);
    }
  },
};

function getStoredAccounts(): string[] {
  try {
    return getStore().getAllKeys();
  } catch {
    return [];
  }
}
