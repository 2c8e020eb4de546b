import { vi } from 'vitest';

interface StorageChange {
  key: string;
  value: string | undefined;
}

/** One window's copy of the browser's storage, with the names of its values as keys, as `Object.keys` wants them. */
function createArea(values: Map<string, string>, write: (change: StorageChange) => void): Storage {
  const methods = {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => {
      if (values.get(key) !== value) write({ key, value });
    },
    removeItem: (key: string) => {
      if (values.has(key)) write({ key, value: undefined });
    },
  };
  return new Proxy(methods as Storage, {
    ownKeys: () => [...values.keys()],
    getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
  });
}

function apply(values: Map<string, string>, { key, value }: StorageChange): void {
  if (value === undefined) values.delete(key);
  else values.set(key, value);
}

const pause = () => new Promise<void>((resolve) => void setImmediate(resolve));

/**
 * A browser with several windows, for tests in plain Node. Each window runs in a process of its own: it has a copy of
 * the storage, and hears a moment later of what the others have stored.
 */
export function createSharedBrowser(onRemoved: (key: string) => void = () => {}) {
  const stored = new Map<string, string>();
  const copies = new Set<{ take: (change: StorageChange) => void }>();
  const key = crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  let turn: Promise<unknown> = Promise.resolve();
  let messages: Promise<unknown> = Promise.resolve();

  const takenNames = new Set<string>();
  /** Only `ifAvailable` is asked for with options. */
  const tryLock = async (name: string, work: (lock: object | null) => unknown) => {
    if (takenNames.has(name)) return work(null);
    takenNames.add(name);
    await work({ name });
    takenNames.delete(name);
  };
  const locks = {
    request: (name: string, ...[options, tryWork]: [() => Promise<void>] | [object, () => unknown]) => {
      if (tryWork) return tryLock(name, tryWork);
      const result = turn
        .then(pause)
        .then(() => messages)
        .then(options as () => Promise<void>);
      turn = result.catch(() => {});
      return result;
    },
  };

  /** Opens a window: `load` gets modules of its own. The store must be created in `inWindow`. */
  async function openWindow<Modules>(load: () => Promise<Modules>) {
    const values = new Map(stored);
    const underWay = new Map<string, number>();
    const listeners = new Set<(event: object) => void>();
    const own = {
      take(change: StorageChange) {
        // This window's own value will arrive later, and replaces the other one.
        if (!underWay.get(change.key)) apply(values, change);
        for (const hear of listeners) hear({ key: change.key });
      },
    };
    copies.add(own);
    const area = createArea(values, (change) => {
      apply(values, change);
      underWay.set(change.key, (underWay.get(change.key) ?? 0) + 1);
      messages = messages.then(pause).then(() => {
        apply(stored, change);
        if (change.value === undefined) onRemoved(change.key);
        underWay.set(change.key, underWay.get(change.key)! - 1);
        for (const copy of copies) if (copy !== own) copy.take(change);
      });
    });
    const page = {
      addEventListener: (type: string, hear: (event: object) => void) =>
        type === 'storage' && listeners.add(hear),
      removeEventListener: (_type: string, hear: (event: object) => void) => listeners.delete(hear),
    };
    const inWindow = <Result>(work: () => Result): Result => {
      vi.stubGlobal('window', page);
      const result = work();
      Reflect.deleteProperty(globalThis, 'window');
      return result;
    };

    vi.resetModules();
    vi.doMock('@/platform/pageStorage', () => ({ findPageStorage: () => area }));
    vi.doMock('@/platform/pageLocks', () => ({ findLocks: () => locks }));
    // The browser's database holds the key that encrypts the secrets of all windows.
    vi.doMock('@/platform/pageDatabase', () => ({ answerTo: (answer: unknown) => answer }));
    const keys = { objectStore: () => ({ get: () => key }) };
    const database = { transaction: () => keys, close: () => {} };
    const modules = await load();
    const { loadSecureStore } = await import('@/platform/secureStore');
    vi.stubGlobal('indexedDB', { open: () => database });
    vi.stubGlobal('window', page);
    await loadSecureStore();
    Reflect.deleteProperty(globalThis, 'indexedDB');
    Reflect.deleteProperty(globalThis, 'window');
    return { modules, inWindow };
  }

  return {
    openWindow,
    read: (name: string) => stored.get(name),
    /** Resolves when all windows have heard of everything that was stored. */
    async settle(): Promise<void> {
      for (let round = 0; round < 20; round += 1) {
        // Secrets are being encrypted and decrypted beside the windows.
        await Promise.all([messages, turn, crypto.subtle.digest('SHA-256', new Uint8Array(1))]);
        await pause();
      }
    },
  };
}
