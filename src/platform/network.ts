import { createSignal } from './signal';

/**
 * The device's network, for both sides of `connectivity`. Each report names it: null without one, and a new name for
 * another one, over which old connections may be dead.
 */
export function createNetwork() {
  let name: string | null | undefined;
  // The device answers late. Until then the application assumes a network, so that no request waits for nothing.
  const state = createSignal({ isOnline: true });
  return {
    isOnline: () => state.get().isOnline,
    listen: (listener: (isOnline: boolean) => void) => state.listen(({ isOnline }) => listener(isOnline)),
    report(next: string | null): void {
      const isChange = next !== name && (next === null || name !== undefined);
      name = next;
      if (isChange) state.set({ isOnline: next !== null });
    },
  };
}
