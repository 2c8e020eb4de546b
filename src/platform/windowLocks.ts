import { findLocks } from './pageLocks';
import type { LockWish, WindowLock } from './types';

export type { LockWish, WindowLock } from './types';

interface Notice {
  topic: string;
  text: string;
}

const WANTED = 'lock wanted';
const TAKEN = 'lock taken';

let channel: BroadcastChannel | undefined;
const listeners = new Set<(notice: Notice) => void>();

/** Null when there can't be other windows. */
function findChannel(): BroadcastChannel | null {
  if (!findLocks()) return null;
  if (!channel) {
    channel = new BroadcastChannel('vorlix-windows');
    channel.onmessage = ({ data }: MessageEvent<Notice>) => {
      for (const hear of listeners) hear(data);
    };
  }
  return channel;
}

/** Sends a text to all other windows. */
export function tellWindows(topic: string, text: string): void {
  findChannel()?.postMessage({ topic, text });
}

/** Returns the removal of the listener. */
export function listenToWindows(topic: string, hear: (text: string) => void): () => void {
  findChannel();
  const take = (notice: Notice) => {
    if (notice.topic === topic) hear(notice.text);
  };
  listeners.add(take);
  return () => listeners.delete(take);
}

/** Resolves to the lock. With `ifAvailable` it resolves to null when the lock is taken. */
function request(name: string, wish: LockWish, options: LockOptions): Promise<WindowLock | null> {
  const locks = findLocks();
  if (!locks) return Promise.resolve({ release: () => {} });
  return new Promise((resolve, reject) => {
    const hold = (lock: Lock | null) => {
      if (!lock) {
        resolve(null);
        return;
      }
      // The browser ends the lock when this promise resolves, or when the window closes.
      return new Promise<void>((giveBack) => {
        const stop = listenToWindows(WANTED, (wanted) => {
          if (wanted !== name) return;
          stop();
          wish.onWanted();
        });
        tellWindows(TAKEN, name);
        resolve({
          release() {
            stop();
            giveBack();
          },
        });
      });
    };
    locks.request(name, options, hold).catch(reject);
  });
}

/** Null when another window holds the lock. That window isn't told. */
export const tryLock = (name: string, wish: LockWish): Promise<WindowLock | null> =>
  request(name, wish, { ifAvailable: true });

/**
 * Tells the window that holds the lock to release it, and resolves when it has. A window must take each lock only once.
 */
export async function takeLock(name: string, wish: LockWish): Promise<WindowLock> {
  const free = await tryLock(name, wish);
  if (free) return free;
  const ask = () => tellWindows(WANTED, name);
  // If a third window gets the lock first, it must be told again that this window wants it.
  const stop = listenToWindows(TAKEN, (taken) => {
    if (taken === name) ask();
  });
  ask();
  try {
    return (await request(name, wish, {})) as WindowLock;
  } finally {
    stop();
  }
}
