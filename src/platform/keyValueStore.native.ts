/*
 * Puts an MMKV store, with the name as its ID, behind the `KeyValueStore` interface.
 */
import { createMMKV } from 'react-native-mmkv';
import type { KeyValueStore } from './types';

export type { KeyValueStore } from './types';

export function openKeyValueStore(name: string): KeyValueStore {
  const store = createMMKV({ id: name });
  return {
    getString: (key) => store.getString(key),
    getNumber: (key) => store.getNumber(key),
    getBoolean: (key) => store.getBoolean(key),
    set: (key, value) => store.set(key, value),
    // The braces drop whatever MMKV returns.
    remove: (key) => {
      store.remove(key);
    },
    clearAll: () => store.clearAll(),
    getAllKeys: () => store.getAllKeys(),
    // A getter, so that each reading asks for the present size.
    get size() {
      return store.byteSize;
    },
    trim: () => store.trim(),
  };
}
