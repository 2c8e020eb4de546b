/*
 * Simulates several windows of one browser inside a single process. The maps, the waiting list and
 * the listeners belong to the device and are shared by its windows, while each window has its own
 * `owner` object, which marks its locks, wishes and listeners. Locks pass from `free` to the
 * longest waiting window, and `tellHolder` lets a holder know that another wants its lock.
 */
import { createMemoryRecords } from '@/platform/memoryStore';
import type { LockWish, RecordStore, WindowLock } from '@/platform/types';

interface Holder {
  owner: object;
  wish: LockWish;
  /**
   * Keeps `onWanted` to one call per holding, however many windows ask.
   */
  isTold: boolean;
}

interface Listener {
  owner: object;
  topic: string;
  hear: (text: string) => void;
}

/** Stops the code of a closed window: the test's process still runs it, so its calls never resolve. */
const NEVER = new Promise<never>(() => {});

/** One browser with several windows in one process. They share records and locks and get each other's messages. */
export function createSharedDevice() {
  const stores = new Map<string, Map<string, string>>();
  const holders = new Map<string, Holder>();
  // Windows that wait for a lock, oldest first. One list serves all lock names.
  const waiting: { name: string; owner: object; take: () => void }[] = [];
  const listeners = new Set<Listener>();

  function free(name: string, holder: Holder): void {
    // A lock released twice, or after it has passed to another window, must not take it from the
    // new holder.
    if (holders.get(name) !== holder) return;
    holders.delete(name);
    const next = waiting.findIndex((wish) => wish.name === name);
    // `take` registers the next holder in the same step, so no `tryLock` can slip in between.
    if (next >= 0) waiting.splice(next, 1)[0]?.take();
  }

  function tellHolder(name: string): void {
    const holder = holders.get(name);
    if (!holder || holder.isTold) return;
    holder.isTold = true;
    // Deferred, so that `onWanted` never runs inside the call that asked for the lock.
    queueMicrotask(() => holder.wish.onWanted());
  }

  return {
    openWindow() {
      const owner = {};
      let isDead = false;

      function hold(name: string, wish: LockWish): WindowLock {
        const holder = { owner, wish, isTold: false };
        holders.set(name, holder);
        // The lock came from the waiting list and others still want it, so the new holder is told
        // as well.
        if (waiting.some((other) => other.name === name)) tellHolder(name);
        return { release: () => free(name, holder) };
      }

      return {
        openRecordStore(name: string): RecordStore {
          // Windows that open the same name work on the same map and see each other's writes.
          const values = stores.get(name) ?? new Map<string, string>();
          stores.set(name, values);
          const records = createMemoryRecords(values);
          return {
            ...records,
            // A write that a closed window hasn't finished is lost.
            write: async (key, value) => {
              if (!isDead) await records.write(key, value);
            },
            remove: async (key) => {
              if (!isDead) await records.remove(key);
            },
          };
        },

        async tryLock(name: string, wish: LockWish): Promise<WindowLock | null> {
          if (isDead) return NEVER;
          return holders.has(name) ? null : hold(name, wish);
        },

        async takeLock(name: string, wish: LockWish): Promise<WindowLock> {
          if (isDead) return NEVER;
          if (!holders.has(name)) return hold(name, wish);
          const lock = new Promise<WindowLock>((resolve) => {
            // Must be in the list before the holder is told, or a release would find nobody
            // waiting.
            waiting.push({ name, owner, take: () => resolve(hold(name, wish)) });
          });
          tellHolder(name);
          return lock;
        },

        tellWindows(topic: string, text: string): void {
          for (const listener of listeners) {
            // The sender doesn't hear its own message, and the others hear it only after the
            // current code has run.
            if (listener.owner !== owner && listener.topic === topic)
              queueMicrotask(() => listener.hear(text));
          }
        },

        listenToWindows(topic: string, hear: (text: string) => void): () => void {
          const listener = { owner, topic, hear };
          listeners.add(listener);
          return () => listeners.delete(listener);
        },

        /** The window closes without any event, as in a crash. */
        die(): void {
          isDead = true;
          for (const listener of listeners) if (listener.owner === owner) listeners.delete(listener);
          // The window's own wishes go before its locks are freed, otherwise `free` could hand a
          // lock to the closed window. Counting down keeps the remaining indexes right while
          // entries are cut out.
          for (let index = waiting.length; index-- > 0; ) {
            if (waiting[index]?.owner === owner) waiting.splice(index, 1);
          }
          // Iterates over a copy, because `free` can enter a new holder under the same name.
          for (const [name, holder] of [...holders]) if (holder.owner === owner) free(name, holder);
        },
      };
    },
  };
}
