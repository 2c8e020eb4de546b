import { getAppState, onAppStateChange } from '@/platform/appState';
import { openUrl } from '@/platform/links';
import type { StoreState } from '@/store/state';
import { isCovered } from '@/ui/layers/covers';
import { type AccountGuard, guardAccount } from './accountGuard';

interface Store {
  getState: () => StoreState;
  subscribe: (listener: () => void) => () => void;
}

let store: Store | undefined;

/** Called once, when the store exists. */
export function connectWayOut(created: Store): void {
  store = created;
}

interface WayOutOptions {
  /** Nothing comes up for it: whoever has gone to look for the saved file finds it. */
  isSilent?: boolean;
}

/** In the background nobody knows yet whether the lock page comes up with the return. */
const isOpen = ({ isSilent = false }: WayOutOptions) =>
  (isSilent || getAppState() === 'active') && !(store && isCovered(store.getState()));

const untilSomethingChanges = () =>
  new Promise<void>((resolve) => {
    const endings = [onAppStateChange(change), store?.subscribe(change)];
    function change() {
      for (const end of endings) end?.();
      resolve();
    }
  });

/**
 * The one way out for all that leaves the application or comes up over it: the system's viewers and share sheets, files that
 * are saved, links. What was asked for before the application was locked waits for the PIN, and what another account
 * asked for is dropped: then the answer is undefined.
 */
export async function letOut<Answer>(
  account: AccountGuard,
  leave: () => Promise<Answer>,
  options: WayOutOptions = {},
): Promise<Answer | undefined> {
  while (!isOpen(options)) await untilSomethingChanges();
  return account.isCurrent() ? leave() : undefined;
}

/** Hands an address to whatever opens it on the device. Rejects when nothing does. */
export const openLink = (url: string): Promise<void> => letOut(guardAccount(), () => openUrl(url));
