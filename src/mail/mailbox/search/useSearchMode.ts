/*
 * Keeps whether the search is open, and joins the search, its history and the opening animation
 * into one object for the screen. Opening starts the animation before the state changes, and
 * cancelling also hides the keyboard and resets the search. A tap on a contact, a past search or a
 * result is logged and puts a text into the history, before the search runs or the reader opens.
 */
import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { analytics } from '@/analytics';
import type { Person } from '@/mail/records';
import { Paths } from '@/navigation/paths';
import { subscribeQuickAction } from '@/navigation/quickActions';
import { onLeaveMode } from '@/platform/backButton';
import { useStableCallback } from '@/ui/hooks';
import { getContactLabel } from './searchPresentation';
import { useMainSearch } from './useMainSearch';
import { useSearchHistory } from './useSearchHistory';
import { useSearchMorph } from './useSearchMorph';

/** Whether the search is open, and what taps in it do. */
export function useSearchMode() {
  const navigation = useNavigation();
  const [isSearchMode, setSearchMode] = useState(false);
  const search = useMainSearch(isSearchMode);
  const history = useSearchHistory();
  const runMorph = useSearchMorph(isSearchMode);

  const open = useStableCallback(() => {
    // The quick action can arrive while the search is open, and must not be logged as another
    // opening.
    if (isSearchMode) return;
    // The effect in useSearchMorph asks for the same target after the state has changed. That
    // second call does nothing, because the target is already set.
    runMorph(true);
    analytics.logSearchOpened({ entryPoint: 'toolbar' });
    setSearchMode(true);
  });
  const cancel = useStableCallback(() => {
    runMorph(false);
    Keyboard.dismiss();
    setSearchMode(false);
    search.reset();
  });

  useEffect(
    () =>
      subscribeQuickAction((action) => {
        if (action === 'search') open();
        return action === 'search';
      }),
    [open],
  );
  // Only while this screen has the focus. In a message opened from the results, the back button leads back to them.
  useFocusEffect(
    useCallback(() => {
      // The returned function is the cleanup, so the back button is released when the screen loses
      // focus or the search closes.
      if (isSearchMode) return onLeaveMode(cancel);
    }, [isSearchMode, cancel]),
  );

  // The length of what the user typed, without outer spaces: ' te ' is logged as 2. A tapped
  // contact replaces the text only after this was read.
  const queryLength = search.searchText.trim().length;
  const contentHandlers = {
    onSelectSuggestion: (contact: Person, position: number) => {
      const text = getContactLabel(contact);
      analytics.logSearchContactClick({ position, queryLength });
      history.addToHistory(text);
      search.setSearchTextWithSearch(text, 'suggestion');
    },
    onSelectHistory: (text: string, position: number) => {
      analytics.logSearchHistoryClick({ position });
      history.addToHistory(text);
      search.setSearchTextWithSearch(text, 'history');
    },
    onRemoveHistory: history.removeFromHistory,
    onSelectMessage: (messageId: string, mailboxId: string, position: number) => {
      const resultsCount = search.displayMessages.length;
      analytics.logSearchResultClick({ messageId, position, queryLength, resultsCount });
      search.markResultOpened();
      // The user may open a result without submitting, so the text is remembered here as well as
      // in submit.
      history.addToHistory(search.searchText);
      navigation.navigate(Paths.Reader, { emailId: messageId, mailboxId });
    },
  };

  const submit = () => {
    history.addToHistory(search.searchText);
    search.handleSubmit();
  };
  return {
    isSearchMode,
    open,
    cancel,
    submit,
    search,
    searchHistory: history.searchHistory,
    contentHandlers,
  };
}

export type SearchMode = ReturnType<typeof useSearchMode>;
