import { storage } from '@/platform/storage';

export const SEARCH_HISTORY_KEY = 'vorlix_mail_search_history';

export function clearSearchHistory(): void {
  try {
    storage.remove(SEARCH_HISTORY_KEY);
  } catch {
    // A store that can't be written shows no history either.
  }
}
