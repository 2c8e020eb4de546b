/*
 * Holds the recent searches in React state, read from storage at the first render, and writes each
 * changed list back.
 */
import { useMemo, useState } from 'react';
import {
  addSearchHistoryItem,
  readSearchHistory,
  removeSearchHistoryItem,
  writeSearchHistory,
} from './searchHistory';

/** The recent searches, kept on the device. */
export function useSearchHistory() {
  const [searchHistory, setHistory] = useState(readSearchHistory);
  return useMemo(() => {
    const keep = (history: string[]) => {
      // Blank text comes back from addSearchHistoryItem as the same array, so nothing is drawn or
      // written.
      if (history === searchHistory) return;
      setHistory(history);
      writeSearchHistory(history);
    };
    return {
      searchHistory,
      addToHistory: (text: string) => keep(addSearchHistoryItem(searchHistory, text)),
      removeFromHistory: (text: string) => keep(removeSearchHistoryItem(searchHistory, text)),
    };
  }, [searchHistory]);
}
