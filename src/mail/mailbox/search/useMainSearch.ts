import { useState } from 'react';
import type { MainSearch } from '../types';

export function useMainSearch(_options: {
  selectedMailboxId: string | undefined;
  isActive: boolean;
}): MainSearch {
  const [searchText, setText] = useState('');
  return {
    searchText,
    isSearching: false,
    suggestions: [],
    displayMessages: [],
    handleChangeText: setText,
    handleSubmit: () => {},
    setSearchTextWithSearch: setText,
    markResultOpened: () => {},
    reset: () => setText(''),
  };
}
