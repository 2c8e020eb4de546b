import { storeSurely } from './deviceCache';
import { type KeyValueStore, openKeyValueStore } from './keyValueStore';
import { createMemoryStore } from './memoryStore';

/** The default store for small values. Code that stores much, or clears its store, opens a named one. */
export const storage: KeyValueStore = openDefaultStore();

/** When the device's storage is broken, the application must still start. It then keeps values until it ends. */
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
