import type { LockWish, WindowLock } from './types';

export type { LockWish, WindowLock } from './types';

interface Notice {
  topic: string;
  text: string;
}

const WANTED = 'lock wanted';
const TAKEN = 'lock taken';

/** Several windows of one browser show the same application. Outside of a page there is but one. */
const findLocks = (): LockManager | undefined =>
  typeof document === 'undefined' ? undefined : globalThis.navigator?.locks;

let channel: BroadcastChannel | undefined;
const listeners = new Set<(notice: Notice) => void>();

/** Null where this window is alone. */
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

/** Other windows hear of it; this one doesn't. */
export function tellWindows(topic: string, text: string): void {
  findChannel()?.postMessage({ topic, text });
}

/** Returns the end of listening. */
export function listenToWindows(topic: string, hear: (text: string) => void): () => void {
  findChannel();
  const take = (notice: Notice) => {
    if (notice.topic === topic) hear(notice.text);
  };
  listeners.add(take);
  return () => listeners.delete(take);
}

/** Resolves with the lock, or with null where that is not to be waited for. */
function request(name: string, wish: LockWish, options: LockOptions): Promise<WindowLock | null> {
  const locks = findLocks();
  if (!locks) return Promise.resolve({ release: () => {} });
  return new Promise((resolve, reject) => {
    const hold = (lock: Lock | null) => {
      if (!lock) {
        resolve(null);
        return;
      }
      // The browser takes the lock back when this promise resolves, or when the window dies.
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

/** Null when another window holds the lock, which isn't told. */
export const tryLock = (name: string, wish: LockWish): Promise<WindowLock | null> =>
  request(name, wish, { ifAvailable: true });

/** Resolves once no other window holds the lock; the holder is told that it is wanted. A window takes each lock once. */
export async function takeLock(name: string, wish: LockWish): Promise<WindowLock> {
  const free = await tryLock(name, wish);
  if (free) return free;
  const ask = () => tellWindows(WANTED, name);
  // A third window may have been faster, and doesn't know yet that somebody waits.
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
