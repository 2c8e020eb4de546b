import { userSelectors } from '@/accounts/userSelectors';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { StoreState } from '@/store/state';

/**
 * Whose stored mail may show before the service answers. The last user's stands in only while no session is known: one
 * that hasn't learned its user's name yet may be anybody's.
 */
export function findStoredMailOwner(state: Pick<StoreState, 'user'>): string | null {
  const userId = userSelectors.getMailOwnerId(state);
  if (userId) return userId;
  return userSelectors.isAuthenticated(state) ? null : folderColdStartCache.getLastUserId();
}
