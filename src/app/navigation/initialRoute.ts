/*
 * Chooses the start screen from the signed-in state, the lock set-up and a pending notice about a
 * deleted workspace.
 */
import { userSelectors } from '@/accounts/userSelectors';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { Paths, type RouteName } from '@/navigation/paths';
import { isWorkspaceDeletedScreenPending } from '@/navigation/workspaceDeletedNotice';
import type { StoreState } from '@/store/state';

/** The first screen whenever the navigator is built. */
export function getInitialRoute(state: StoreState): RouteName {
  // Comes first, so a pending notice doesn't keep a signed-in user from the mailbox or the PIN
  // set-up.
  if (userSelectors.isAuthenticated(state)) {
    return securitySelectors.isSecuritySetupCompleted(state) ? Paths.Main : Paths.CreatePin;
  }
  return isWorkspaceDeletedScreenPending() ? Paths.WorkspaceDeleted : Paths.SignIn;
}
