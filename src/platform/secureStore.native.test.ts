/*
 * Runs the phone's secret store against a fake key store that holds one item and can be told to
 * fail. Each `start` loads the module afresh, so its memory is lost while the item survives, as
 * after a restart.
 */
import { expect, test, vi } from 'vitest';

const keyStore = vi.hoisted(() => ({ item: null as string | null, isBroken: false }));

vi.mock('expo-secure-store', () => {
  const getItem = () => {
    if (keyStore.isBroken) throw new Error('The key store does not answer');
    return keyStore.item;
  };
  return {
    getItem,
    getItemAsync: async () => getItem(),
    setItem: (_key: string, value: string) => {
      keyStore.item = value;
    },
  };
});

async function start() {
  // Without this the import would return the same module, with its old values and its finished
  // `loading`.
  vi.resetModules();
  const store = await import('./secureStore.native');
  await store.loadSecureStore();
  return store;
}

test('after the key store failed at the start, storing a secret keeps those of other accounts', async () => {
  (await start()).setSecureItem('alice', 'a');
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  keyStore.isBroken = true;
  const store = await start();
  expect(log).toHaveBeenCalledOnce();
  expect(store.getSecureItem('alice')).toBeUndefined();
  keyStore.isBroken = false;
  // Reads the item again before writing, so alice's secret joins bob's in the stored list.
  store.setSecureItem('bob', 'b');
  const next = await start();
  expect([next.getSecureItem('alice'), next.getSecureItem('bob')]).toEqual(['a', 'b']);
  keyStore.isBroken = true;
  const late = await start();
  keyStore.isBroken = false;
  expect(late.getSecureKeys()).toEqual(['alice', 'bob']);
  next.removeSecureItem('alice');
  expect((await start()).getSecureKeys()).toEqual(['bob']);
  log.mockRestore();
});
