/*
 * Opens named stores in the page's storage, or in memory if there is none. The page keeps only
 * text, so each getter converts it back, and a value must be read as the type that was written.
 */
import { createMemoryStore } from './memoryStore';
import { findPageStorage } from './pageStorage';
import type { KeyValueStore } from './types';

export type { KeyValueStore } from './types';

/**
 * A store in memory holds its own values, so opening its name again must return the same object.
 */
const memoryStores = new Map<string, KeyValueStore>();

/** Opening a name twice gives the same values. */
export function openKeyValueStore(name: string): KeyValueStore {
  const area = findPageStorage();
  if (area) return createPageStore(area, name);
  const store = memoryStores.get(name) ?? createMemoryStore();
  memoryStores.set(name, store);
  return store;
}

/** Values lie under "name/key" as plain text. The name is encoded and holds no slash, so stores don't overlap. */
function createPageStore(area: Storage, name: string): KeyValueStore {
  const prefix = `${encodeURIComponent(name)}/`;
  const read = (key: string) => area.getItem(prefix + key) ?? undefined;
  const getAllKeys = () =>
    Object.keys(area)
      .filter((key) => key.startsWith(prefix))
      .map((key) => key.slice(prefix.length));

  return {
    getString: read,
    getNumber: (key) => {
      const text = read(key);
      // `Number('')` would be 0, so an empty text is ruled out first. A text such as `true` gives
      // no number either.
      return text === undefined || text === '' || Number.isNaN(Number(text)) ? undefined : Number(text);
    },
    getBoolean: (key) => {
      const text = read(key);
      return text === 'true' ? true : text === 'false' ? false : undefined;
    },
    set: (key, value) => area.setItem(prefix + key, String(value)),
    remove: (key) => area.removeItem(prefix + key),
    clearAll: () => {
      // The list of keys is complete before the first removal, so removing doesn't disturb the
      // loop.
      for (const key of getAllKeys()) area.removeItem(prefix + key);
    },
    getAllKeys,
    get size() {
      // Two bytes for each UTF-16 unit, without the prefix: `count` with the value `0` makes 2 *
      // (5 + 1) = 12.
      return getAllKeys().reduce((bytes, key) => bytes + 2 * (key.length + (read(key)?.length ?? 0)), 0);
    },
    trim: () => {},
  };
}
