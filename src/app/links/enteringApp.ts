import type { AccountGuard } from '@/accounts/accountGuard';
import { securitySelectors, selectIsOpen } from '@/auth/lock/securitySelectors';
import { canNavigateTo } from '@/navigation/navigationRef';
import type { RouteName } from '@/navigation/paths';
import type { StoreState } from '@/store/state';
import { interrupt } from '@/ui/layers/interruption';
import { isLockSetupOpen } from '../navigation/useLockSetupMark';

const POLL_MS = 200;
/** The time for the user to sign in, and to enter or choose the PIN. */
const PATIENCE_MS = 300_000;

/**
 * Every tapped notification or link, action of the application's icon and share passes here. When the screens are
 * ready, it closes open dialogs and menus and then calls `go`. With `account`, it does nothing if another account has
 * become active.
 */
export async function enterWhenReady(
  isReady: Promise<boolean>,
  go: () => void,
  { account }: { account?: AccountGuard } = {},
): Promise<void> {
  if (!(await isReady) || account?.isCurrent() === false) return;
  interrupt();
  go();
}

/**
 * Resolves to true when a user is signed in, the lock page and its set-up are closed, and the navigator has the route;
 * to false if that takes too long. While accounts change, the navigator may be ready but still have the screens of the
 * former state.
 */
export async function whenUsable(getState: () => StoreState, route: RouteName): Promise<boolean> {
  const deadline = Date.now() + PATIENCE_MS;
  while (!isUsable(getState(), route)) {
    if (Date.now() >= deadline) return false;
    await new Promise((resolve) => setTimeout(resolve, POLL_MS));
  }
  return true;
}

const isUsable = (state: StoreState, route: RouteName): boolean =>
  selectIsOpen(state) && !securitySelectors.isLockShown(state) && !isLockSetupOpen() && canNavigateTo(route);
