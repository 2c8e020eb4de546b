import { useMemo, useState } from 'react';
import type { SearchHistory } from '../types';
import {
  addSearchHistoryItem,
  readSearchHistory,
  removeSearchHistoryItem,
  writeSearchHistory,
} from './searchHistory';

/** The recent searches, kept on the device. */
export function useSearchHistory(): SearchHistory {
  const [searchHistory, setHistory] = useState(readSearchHistory);
  return useMemo(() => {
    const keep = (history: string[]) => {
      if (history === searchHistory) return;
      setHistory(history);
      writeSearchHistory(history);
    };
    return {
      searchHistory,
      addToHistory: (text) => keep(addSearchHistoryItem(searchHistory, text)),
      removeFromHistory: (text) => keep(removeSearchHistoryItem(searchHistory, text)),
    };
  }, [searchHistory]);
}
