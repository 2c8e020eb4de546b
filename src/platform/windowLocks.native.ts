/*
 * Grants every lock at once and passes no texts between windows. So `onWanted` is never called
 * here, and `tryLock` never gives the null that its type allows.
 */
import type { LockWish, WindowLock } from './types';

export type { LockWish, WindowLock } from './types';

/** The phone has only one window, which gets every lock. */
const OWN: WindowLock = { release: () => {} };

export const takeLock = async (_name: string, _wish: LockWish): Promise<WindowLock> => OWN;

export const tryLock = async (_name: string, _wish: LockWish): Promise<WindowLock | null> => OWN;

export function tellWindows(_topic: string, _text: string): void {}

export const listenToWindows = (_topic: string, _hear: (text: string) => void) => () => {};
