import type { KeyValueStore, RecordStore } from './types';

/** Keeps values until the process ends. Used when the device offers no storage. */
export function createMemoryStore(): KeyValueStore {
  const values = new Map<string, string | number | boolean>();
  return {
    getString: (key) => {
      const value = values.get(key);
      return typeof value === 'string' ? value : undefined;
    },
    getNumber: (key) => {
      const value = values.get(key);
      return typeof value === 'number' ? value : undefined;
    },
    getBoolean: (key) => {
      const value = values.get(key);
      return typeof value === 'boolean' ? value : undefined;
    },
    set: (key, value) => {
      values.set(key, value);
    },
    remove: (key) => {
      values.delete(key);
    },
    clearAll: () => values.clear(),
    getAllKeys: () => [...values.keys()],
    get size() {
      let bytes = 0;
      for (const [key, value] of values) bytes += 2 * (key.length + String(value).length);
      return bytes;
    },
    trim: () => {},
  };
}

/** Keeps records until the process ends. Stores that share `values` see each other's records, as windows do. */
export function createMemoryRecords(values: Map<string, string>): RecordStore {
  return {
    readAll: async () => new Map(values),
    read: async (key) => values.get(key),
    write: async (key, value) => {
      values.set(key, value);
    },
    remove: async (key) => {
      values.delete(key);
    },
  };
}
