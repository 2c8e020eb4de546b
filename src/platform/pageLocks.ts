/** The browser's locks, shared by all its windows. Undefined outside of a page, where there is only one window. */
export const findLocks = (): LockManager | undefined =>
  typeof document === 'undefined' ? undefined : globalThis.navigator?.locks;
