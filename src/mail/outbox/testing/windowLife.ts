import { AsyncLocalStorage } from 'node:async_hooks';

/** The window in whose name the test's process is working. All windows share the process. */
export const windowLife = new AsyncLocalStorage<{ isDead: boolean }>();
