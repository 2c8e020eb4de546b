import { userSelectors } from '@/accounts/userSelectors';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { StoreState } from '@/store/state';

/**
 * The account whose stored mail may show before the service answers. The last user's is taken only when no session is
 * known: a session that hasn't learned its user id yet may be anybody's.
 */
export function findStoredMailOwner(state: Pick<StoreState, 'user'>): string | null {
  const userId = userSelectors.getMailOwnerId(state);
  if (userId) return userId;
  return userSelectors.isAuthenticated(state) ? null : folderColdStartCache.getLastUserId();
}
