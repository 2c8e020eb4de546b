import { useState } from 'react';
import type { SearchHistory } from '../types';

export function useSearchHistory(): SearchHistory {
  const [searchHistory, setHistory] = useState<string[]>([]);
  return {
    searchHistory,
    addToHistory: (text) => setHistory((history) => [text, ...history]),
    removeFromHistory: (text) => setHistory((history) => history.filter((other) => other !== text)),
  };
}
