/*
 * Connects one search object to the store, the selected folder and React. Requests go out through
 * findMessages and their rows return to the store through showResults, while the text, the step
 * and hasMore live in the search object's own state. The hook merges both sources into the value
 * that the screen draws. Effects read again when lists are in doubt or too few rows are left, and
 * tell the search when the folder changes.
 */
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { onListsInDoubt } from '@/mail/lists/doubtfulLists';
import { messageApi } from '@/mail/lists/messageApi';
import { messageActions } from '@/mail/lists/messageSlice';
import { useGetSuggestionsQuery } from '@/mail/people/suggestionsApi';
import type { MessageRow, Person } from '@/mail/records';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { createMailSearch } from './mailSearch';

/** They still fill the screen while the next ones are on their way. */
const FEW_RESULTS = 15;

/**
 * Constants, so that an empty value keeps its identity and doesn't invalidate the memo of a
 * consumer.
 */
const NO_ROWS: MessageRow[] = [];
const NO_SUGGESTIONS: Person[] = [];

/** The search of the main screen, in the selected folder. One search object serves for the life of the screen. */
export function useMainSearch(isActive: boolean) {
  const dispatch = useAppDispatch();
  const selectedMailboxId = useAppSelector((state) => state.mailbox.selected?.id);
  // The search object is created once, so it asks for the folder through a function and doesn't
  // keep the id of the first render.
  const getMailboxId = useStableCallback(() => selectedMailboxId);
  const [search] = useState(() =>
    createMailSearch({
      getMailboxId,
      findMessages: async (mailbox, params) => {
        const request = messageApi.endpoints.searchMessages.initiate({ mailbox, params }, { track: false });
        const { data } = await dispatch(request);
        // No data gives null, but an answer without success gives an empty list, so the search
        // object can tell the two apart.
        if (!data) return null;
        return { rows: data.success ? data.results : [], hasMore: Boolean(data.nextCursor) };
      },
      showResults: (rows) => dispatch(messageActions.setSearchResults(rows)),
      reportFailure: () => showErrorToast('Search failed. Please try again.'),
    }),
  );
  // stopWaiting is returned and not called here: it is the cleanup, which runs on unmount.
  useEffect(() => search.stopWaiting, [search]);
  useEffect(() => onListsInDoubt(() => void search.readAgain()), [search]);

  // Starts with the folder of the first render, so mounting is no change. It also moves on while
  // the search is closed, so opening the search later doesn't report an old change.
  const searchedMailboxId = useRef(selectedMailboxId);
  useEffect(() => {
    if (!selectedMailboxId || selectedMailboxId === searchedMailboxId.current) return;
    searchedMailboxId.current = selectedMailboxId;
    if (isActive) search.changeFolder();
  }, [selectedMailboxId, isActive, search]);

  const { text, step, hasMore } = useSyncExternalStore(search.state.listen, search.state.get);
  const results = useAppSelector((state) => state.message.searchResults);
  const resultCount = results.length;
  // The user has moved or deleted many of the results, and the service has more.
  useEffect(() => {
    // 14 rows with hasMore start another read, 15 don't. An answer that changes neither value
    // doesn't run this effect again.
    if (hasMore && resultCount < FEW_RESULTS) void search.readAgain();
  }, [search, hasMore, resultCount]);
  const suggestions = useGetSuggestionsQuery(undefined, { skip: !isActive }).data?.results;

  // No rows while hasMore is set counts as searching, because the effect above is then fetching
  // more.
  return useMemo(
    () => ({
      ...search,
      searchText: text,
      isSearching: step === 'searching' || (hasMore && resultCount === 0),
      /** The service couldn't be reached. */
      hasFailed: step === 'failed',
      suggestions: suggestions ?? NO_SUGGESTIONS,
      displayMessages: text.trim() ? results : NO_ROWS,
      hasMore,
    }),
    [search, text, step, hasMore, suggestions, results, resultCount],
  );
}
