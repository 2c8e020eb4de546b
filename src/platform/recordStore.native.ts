import { openKeyValueStore } from './keyValueStore';
import type { RecordStore } from './types';

export type { RecordStore } from './types';

/** Every call finishes before it returns, since the phone may end the application at any moment. */
export function openRecordStore(name: string): RecordStore {
  const store = openKeyValueStore(name);
  return {
    readAll: async () => new Map(store.getAllKeys().map((key) => [key, store.getString(key) ?? ''])),
    read: async (key) => store.getString(key),
    write: async (key, value) => store.set(key, value),
    remove: async (key) => store.remove(key),
  };
}
