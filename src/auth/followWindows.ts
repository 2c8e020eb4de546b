import { followAccounts } from '@/accounts/followAccounts';
import { userSelectors } from '@/accounts/userSelectors';
import { abandonRenewals } from '@/api/session';
import { followOtherWindows } from '@/platform/sharedValues';
import type { StoreAccess } from '@/store/state';
import { securityActions } from './lock/securitySlice';
import { cancelLogouts } from './signOut/tellLogout';

let stopFollowing = () => {};

/**
 * Keeps the accounts and the lock of this window as the others have stored them. Each window stores only its own
 * changes. To follow stores nothing and sends nothing. Called once, when the store exists.
 */
export function followWindows(store: StoreAccess): void {
  stopFollowing();
  stopFollowing = followOtherWindows(() => follow(store));
}

function follow(store: StoreAccess): void {
  const followed = followAccounts(store);
  if (!followed) return;
  // Late answers to the former sessions would end the new ones.
  abandonRenewals(followed.begun);
  for (const userId of followed.begun) cancelLogouts(userId);
  const isSignedIn = userSelectors.isAuthenticated(store.getState());
  const screen = followed.isReplaced ? 'another account' : 'same account';
  store.dispatch(securityActions.followOthers(isSignedIn ? screen : 'no account'));
}
