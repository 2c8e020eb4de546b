import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';

/**
 * The store of a cache that the application can do without. It opens at first use; a store that can't be
 * opened stays closed for the life of the process.
 */
export function openOnFirstUse(name: string, onOpen?: (store: KeyValueStore) => void) {
  let store: KeyValueStore | null | undefined;
  return (): KeyValueStore | null => {
    if (store === undefined) {
      store = attempt(() => openKeyValueStore(name), null);
      if (store) onOpen?.(store);
    }
    return store;
  };
}

/** Storage may throw at any call. A cache then has nothing, and nobody needs to be told. */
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

/** The entries that lead to a cache's records; whatever else lies there reads as none. */
export function readIndex<Entry extends { key: string }>(store: KeyValueStore, key: string): Entry[] {
  const value = readJson(store, key);
  if (!Array.isArray(value)) return [];
  return value.filter((entry): entry is Entry => typeof entry?.key === 'string');
}

export function writeIndex(store: KeyValueStore, key: string, entries: readonly unknown[]): void {
  if (entries.length === 0) removeKey(store, key);
  else writeJson(store, key, entries);
}

/** A write that was broken off may leave a record that no entry leads to. Nothing else would ever remove it. */
export function removeStrays(
  store: KeyValueStore,
  prefix: string,
  entries: readonly { key: string }[],
): void {
  const known = new Set(entries.map(({ key }) => key));
  for (const key of attempt(() => store.getAllKeys(), [])) {
    if (key.startsWith(prefix) && !known.has(key)) removeKey(store, key);
  }
}
