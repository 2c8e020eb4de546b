import { userSelectors } from '@/accounts/userSelectors';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { StoreState } from '@/store/state';

/**
 * The account whose stored mail may be shown before the service answers. The last user's is taken only if no session is
 * known: a session that doesn't know its user id yet may belong to another account.
 */
export function findStoredMailOwner(state: Pick<StoreState, 'user'>): string | null {
  const userId = userSelectors.getMailOwnerId(state);
  if (userId) return userId;
  return userSelectors.isAuthenticated(state) ? null : folderColdStartCache.getLastUserId();
}
