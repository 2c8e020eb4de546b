import { onAccountDeparture } from '@/accounts/accountDeparture';
import { storage } from '@/platform/storage';

const SEARCH_HISTORY_KEY = 'vorlix_mail_search_history';
export const MAX_SEARCH_HISTORY_ITEMS = 10;

const isSameSearch = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

export function parseSearchHistory(stored: string | undefined): string[] {
  if (!stored) return [];
  let entries: unknown;
  try {
    entries = JSON.parse(stored);
  } catch {
    return [];
  }
  if (!Array.isArray(entries)) return [];
  const texts = entries
    .filter((entry): entry is string => typeof entry === 'string')
    .map((entry) => entry.trim());
  return texts
    .filter((text, index) => text && texts.findIndex((other) => isSameSearch(other, text)) === index)
    .slice(0, MAX_SEARCH_HISTORY_ITEMS);
}

/** The newest first. A text that is there already moves up, in the letters it was typed in now. */
export function addSearchHistoryItem(history: string[], text: string): string[] {
  const item = text.trim();
  if (!item) return history;
  return [item, ...removeSearchHistoryItem(history, item)].slice(0, MAX_SEARCH_HISTORY_ITEMS);
}

export function removeSearchHistoryItem(history: string[], text: string): string[] {
  const item = text.trim();
  return history.filter((other) => !isSameSearch(other, item));
}

export function readSearchHistory(): string[] {
  try {
    return parseSearchHistory(storage.getString(SEARCH_HISTORY_KEY));
  } catch {
    return [];
  }
}

export function writeSearchHistory(history: string[]): void {
  try {
    storage.set(SEARCH_HISTORY_KEY, JSON.stringify(history));
  } catch {
    // The list on screen holds until the application ends.
  }
}

export function clearSearchHistory(): void {
  try {
    storage.remove(SEARCH_HISTORY_KEY);
  } catch {
    // A store that can't be written shows no history either.
  }
}

/** Called once at start-up. The accounts of a device share the history; it goes with the last of them. */
export function forgetSearchesWithLastAccount(): void {
  onAccountDeparture((who) => {
    if (who === 'last' || who === 'everyone') clearSearchHistory();
  });
}
