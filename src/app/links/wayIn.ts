import type { AccountGuard } from '@/accounts/accountGuard';
import { securitySelectors, selectIsOpen } from '@/auth/lock/securitySelectors';
import { canNavigateTo } from '@/navigation/navigationRef';
import type { RouteName } from '@/navigation/paths';
import type { StoreState } from '@/store/state';
import { interrupt } from '@/ui/layers/interruption';
import { isLockSetupOpen } from '../navigation/useSetupMark';

const POLL_MS = 200;
/** Until somebody has signed in, and typed or chosen the PIN. */
const PATIENCE_MS = 300_000;

/**
 * The one way in for tapped notifications and links, for actions of the phone's first page and for shares. When the
 * screens are ready for it, it closes whatever lies open over them, then goes. What is meant for one account never
 * reaches another.
 */
export async function letIn(
  isReady: Promise<boolean>,
  go: () => void,
  { account }: { account?: AccountGuard } = {},
): Promise<void> {
  if (!(await isReady) || account?.isCurrent() === false) return;
  interrupt();
  go();
}

/**
 * Resolves to whether somebody is signed in, past the lock and its set-up, and has the route on screen in time. While
 * accounts change the navigator may be ready and still hold the other set of screens.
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
