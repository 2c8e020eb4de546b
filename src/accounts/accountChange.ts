const listeners = new Set<() => void>();

/**
 * For work that waits and has to be done in the name of the account on screen, such as an action that can still be
 * undone. Listeners are called while that account is still the active one and the store still holds what is its own.
 */
export function beforeAccountChange(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export function announceAccountChange(): void {
  for (const listener of listeners) {
    try {
      listener();
    } catch (error) {
      console.error('[Accounts] Something was not finished before the account changed:', error);
    }
  }
}
