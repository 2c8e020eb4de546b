import { type KeyValueStore, openKeyValueStore } from './keyValueStore';
import { number, record, text } from './shape';

/** Storage may throw at any call. A cache then works as if it were empty, without an error for the user. */
export function attempt<T>(run: () => T, otherwise: T): T {
  try {
    return run();
  } catch {
    return otherwise;
  }
}

/** `undefined` when the value is absent, damaged or can't be read. */
export function readJson(store: KeyValueStore, key: string): unknown {
  return attempt(() => {
    const text = store.getString(key);
    return text ? JSON.parse(text) : undefined;
  }, undefined);
}

export function writeJson(store: KeyValueStore, key: string, value: unknown): boolean {
  return attempt(() => {
    store.set(key, JSON.stringify(value));
    return true;
  }, false);
}

export function removeKey(store: KeyValueStore, key: string): void {
  attempt(() => store.remove(key), undefined);
}

/** One row of the cache's index. Further fields hold what the cache needs to know without reading the record. */
export interface CacheEntry {
  /** The record's key in the store. */
  key: string;
  userId: string;
  savedAt: number;
  touchedAt: number;
  /** In bytes. Only for caches with a limit of size. */
  size?: number;
}

const fields = record<CacheEntry>({ userId: text, savedAt: number, touchedAt: number, size: number });

/** Over all accounts together. */
interface CacheBounds {
  entries: number;
  bytes?: number;
  ageMs: number;
}

const isExpired = ({ savedAt }: CacheEntry, { ageMs }: CacheBounds, now: number) => now - savedAt > ageMs;

/** If the device's clock ran ahead for a while, entries from then would otherwise count as the newest. */
function correctTimes<Entry extends CacheEntry>(entry: Entry, now: number): Entry {
  const { savedAt, touchedAt } = entry;
  if (savedAt <= now && touchedAt <= now) return entry;
  return { ...entry, savedAt: Math.min(savedAt, now), touchedAt: Math.min(touchedAt, now) };
}

/**
 * Keeps the entries used last, within the bounds. Where a large entry is removed, a smaller and older one may still
 * fit.
 */
export function keepWithin<Entry extends CacheEntry>(
  entries: readonly Entry[],
  bounds: CacheBounds,
  now: number,
): { kept: Entry[]; evicted: Entry[] } {
  const kept = new Set<Entry>();
  let total = 0;
  const valid = entries.filter((entry) => !isExpired(entry, bounds, now));
  for (const entry of valid.sort((a, b) => b.touchedAt - a.touchedAt)) {
    const size = entry.size ?? 0;
    if (kept.size >= bounds.entries || total + size > (bounds.bytes ?? Number.POSITIVE_INFINITY)) continue;
    kept.add(entry);
    total += size;
  }
  return { kept: [...kept], evicted: entries.filter((entry) => !kept.has(entry)) };
}

interface CacheRules {
  /** Name of the key-value store, which holds this cache alone. */
  name: string;
  indexKey: string;
  /** The keys of records begin with it. No other key does. */
  recordPrefix: string;
  bounds: CacheBounds;
  /** Removes what the cache keeps of an account beside its records. */
  onAccountRemoved?: (store: KeyValueStore, userId: string) => void;
  /** Keys of earlier versions, to be removed. */
  formerKeys?: readonly string[];
}

interface AccountStorage {
  removeAccount: (userId: string) => void;
  clear: () => void;
  /** It can't be loaded again, so it isn't cleared to make room. */
  isLasting?: boolean;
}

const caches = new Set<AccountStorage>();

/** Registers caches at the start of the application: an account may be removed before its cache was first used. */
export function forgetWithAccounts(...kept: readonly AccountStorage[]): void {
  for (const cache of kept) caches.add(cache);
}

export function removeFromDeviceCaches(userIds: readonly string[]): void {
  for (const userId of userIds) for (const cache of caches) cache.removeAccount(userId);
}

export function clearDeviceCaches(): void {
  for (const cache of caches) cache.clear();
}

/** For data that exists only on this device. When the device is full, the caches are cleared to make room. */
export function storeSurely(store: () => void): void {
  try {
    store();
  } catch {
    for (const cache of caches) if (!cache.isLasting) cache.clear();
    store();
  }
}

/**
 * Records that the application can load again, bounded in number, size and age. They are removed with their account, if
 * `forgetWithAccounts` knows the cache. Every call is synchronous and none throws: without storage the cache is empty.
 */
export function createDeviceCache<Entry extends CacheEntry>(rules: CacheRules) {
  const { name, indexKey, recordPrefix, bounds, onAccountRemoved, formerKeys = [] } = rules;
  let opened: KeyValueStore | null | undefined;

  /** Opens at first use. After a failure it doesn't try again in this process. */
  function open(): KeyValueStore | null {
    if (opened === undefined) {
      opened = attempt(() => openKeyValueStore(name), null);
      if (opened) tidy(opened);
    }
    return opened;
  }

  /** An interrupted write may leave a record without an entry. Only this removes it. */
  function tidy(store: KeyValueStore): void {
    for (const key of formerKeys) removeKey(store, key);
    const known = new Set(readIndex(store).map(({ key }) => key));
    for (const key of attempt(() => store.getAllKeys(), [])) {
      if (key.startsWith(recordPrefix) && !known.has(key)) removeKey(store, key);
    }
  }

  function readIndex(store: KeyValueStore, now = Date.now()): Entry[] {
    const value = readJson(store, indexKey);
    if (!Array.isArray(value)) return [];
    const entries = value.filter((entry): entry is Entry => text(entry?.key) && fields(entry));
    return entries.map((entry) => correctTimes(entry, now));
  }

  function writeIndex(store: KeyValueStore, entries: readonly Entry[]): void {
    if (entries.length === 0) removeKey(store, indexKey);
    else writeJson(store, indexKey, entries);
  }

  /** Removes all other entries, and their records. */
  function keepOnly(
    store: KeyValueStore,
    entries: readonly Entry[],
    isKept: (entry: Entry) => boolean,
  ): void {
    const kept = entries.filter((entry) => {
      if (isKept(entry)) return true;
      removeKey(store, entry.key);
      return false;
    });
    if (kept.length < entries.length) writeIndex(store, kept);
  }

  /** The entries of all records that are not too old. */
  function list(): Entry[] {
    const store = open();
    const now = Date.now();
    return store ? readIndex(store).filter((entry) => !isExpired(entry, bounds, now)) : [];
  }

  const find = (key: string): Entry | undefined => list().find((entry) => entry.key === key);

  /** False when the record could not be stored. */
  function put(entry: Omit<Entry, 'savedAt' | 'touchedAt'>, record: string): boolean {
    const store = open();
    const isStored = attempt(() => {
      store?.set(entry.key, record);
      return store !== null;
    }, false);
    if (!store || !isStored) return false;

    const now = Date.now();
    const added = { ...entry, savedAt: now, touchedAt: now } as Entry;
    const others = readIndex(store, now).filter(({ key }) => key !== entry.key);
    const { kept, evicted } = keepWithin([added, ...others], bounds, now);
    for (const { key } of evicted) removeKey(store, key);
    writeIndex(store, kept);
    attempt(() => {
      if (bounds.bytes !== undefined && store.size > bounds.bytes) store.trim();
    }, undefined);
    return true;
  }

  /** Marks a record as used now, and changes fields of its entry. The record itself is not written again. */
  function touch(entry: Entry, change?: Partial<Entry>): void {
    const store = open();
    if (!store) return;
    const others = readIndex(store).filter(({ key }) => key !== entry.key);
    writeIndex(store, [{ ...entry, ...change, touchedAt: Date.now() }, ...others]);
  }

  function remove({ key }: Entry): void {
    const store = open();
    if (store) keepOnly(store, readIndex(store), (entry) => entry.key !== key);
  }

  /** Reads one record through `parse`. When that gives null, the record is damaged and is removed. */
  function read<Value>(entry: Entry, parse: (record: unknown, entry: Entry) => Value | null): Value | null {
    const store = open();
    if (!store) return null;
    const value = parse(readJson(store, entry.key), entry);
    if (value === null) remove(entry);
    return value;
  }

  /** The matching records of an account, the one used last first. Removes damaged and expired records. */
  function readAll<Value>(
    userId: string,
    parse: (record: unknown, entry: Entry) => Value | null,
    isWanted: (entry: Entry) => boolean = () => true,
  ): Value[] {
    const store = open();
    if (!store) return [];
    const now = Date.now();
    const values: Value[] = [];
    keepOnly(store, readIndex(store), (entry) => {
      if (entry.userId !== userId || !isWanted(entry)) return true;
      const value = isExpired(entry, bounds, now) ? null : parse(readJson(store, entry.key), entry);
      if (value !== null) values.push(value);
      return value !== null;
    });
    return values;
  }

  function removeAccount(userId: string): void {
    const store = userId ? open() : null;
    if (!store) return;
    keepOnly(store, readIndex(store), (entry) => entry.userId !== userId);
    onAccountRemoved?.(store, userId);
  }

  function clear(): void {
    const store = open();
    attempt(() => {
      store?.clearAll();
      store?.trim();
    }, undefined);
  }

  return { open, list, find, put, touch, read, readAll, remove, removeAccount, clear };
}
