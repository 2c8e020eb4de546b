import { storeSurely } from './deviceCache';
import { type KeyValueStore, openKeyValueStore } from './keyValueStore';
import { createMemoryStore } from './memoryStore';

/** The default store of small values; whoever needs much space or a life of its own opens a named one. */
export const storage: KeyValueStore = openDefaultStore();

/** The application must start on a device whose storage is broken; it then forgets everything at its end. */
function openDefaultStore(): KeyValueStore {
  try {
    const store = openKeyValueStore('default');
    const { set } = store;
    store.set = (key, value) => storeSurely(() => set(key, value));
    return store;
  } catch (error) {
    console.error('[Storage] The default store cannot be opened', error);
    return createMemoryStore();
  }
}
