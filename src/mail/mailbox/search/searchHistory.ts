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

/** Adds a text at the front. If the list has it already, it moves up and takes its new upper and lower case. */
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
    // The history could not be saved. The list in memory stays until the application ends.
  }
}

export function clearSearchHistory(): void {
  try {
    storage.remove(SEARCH_HISTORY_KEY);
  } catch {
    // If the device's storage fails here, it can't show the history either.
  }
}

/**
 * Called once at start-up. All accounts of the device share the history, which is deleted when the last of them is
 * removed.
 */
export function forgetSearchesWithLastAccount(): void {
  onAccountDeparture((who) => {
    if (who === 'last' || who === 'everyone') clearSearchHistory();
  });
}
