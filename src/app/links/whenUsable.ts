import { securitySelectors, selectIsOpen } from '@/auth/lock/securitySelectors';
import { canNavigateTo } from '@/navigation/navigationRef';
import type { RouteName } from '@/navigation/paths';
import type { StoreState } from '@/store/state';

const POLL_MS = 200;

/**
 * Resolves to whether somebody is signed in, past the lock, and has the route on screen in time. While accounts change the
 * navigator may be ready and still hold the other set of screens.
 */
export async function whenUsable(getState: () => StoreState, route: RouteName, patienceMs: number) {
  const deadline = Date.now() + patienceMs;
  while (!isUsable(getState(), route)) {
    if (Date.now() >= deadline) return false;
    await new Promise((resolve) => setTimeout(resolve, POLL_MS));
  }
  return true;
}

const isUsable = (state: StoreState, route: RouteName): boolean =>
  selectIsOpen(state) && !securitySelectors.isLockShown(state) && canNavigateTo(route);
