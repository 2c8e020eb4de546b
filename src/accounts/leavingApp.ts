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
export function connectLeaving(created: Store): void {
  store = created;
}

interface LeavingOptions {
  /** Nothing opens over the application, as when a file is only saved. It may then happen in the background too. */
  isSilent?: boolean;
}

/** In the background it is not known yet whether the lock page will appear when the user returns. */
const isOpen = ({ isSilent = false }: LeavingOptions) =>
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
 * Everything that leaves the application or opens over it goes through here: viewers, share sheets, saved files, links.
 * While the application is locked, it waits for the PIN. If another account is active by then, `leave` isn't called and
 * the result is undefined.
 */
export async function leaveWhenUnlocked<Answer>(
  account: AccountGuard,
  leave: () => Promise<Answer>,
  options: LeavingOptions = {},
): Promise<Answer | undefined> {
  while (!isOpen(options)) await untilSomethingChanges();
  return account.isCurrent() ? leave() : undefined;
}

/** Opens an address in the application that handles it. Rejects if there is none. */
export const openLink = (url: string): Promise<void> => leaveWhenUnlocked(guardAccount(), () => openUrl(url));
