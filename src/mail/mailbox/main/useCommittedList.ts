import { useMemo, useState, useSyncExternalStore } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { messageApi } from '@/mail/lists/messageApi';
import { hasMessageFilters } from '@/mail/lists/messageList';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { getOutbox } from '@/mail/outbox/getOutbox';
import { withUnstoredDrafts } from '@/mail/outbox/rows/unstoredRows';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk, StoreState } from '@/store/state';
import { useMailDay } from '@/ui/dates/useMailDay';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { buildEmailItems, NO_ITEMS } from '../list/emailItems';
import { useMailData } from './useMailData';
import { useNextPage } from './useNextPage';
import { useUserIdentity } from './useUserIdentity';

/**
 * Refreshes the folders and the list when the user asks for it. After a failure both stay as they are, and a toast
 * tells the user.
 */
const refresh = (): AppThunk<Promise<void>> => async (dispatch, getState) => {
  const account = guardAccount(getState);
  const state = getState();
  const mailbox = state.mailbox.selected?.id;
  const { results, total } = state.message.data;
  // Keeps the rows of further pages, so that the user's scroll position stays valid.
  const extent = { wantedRows: results.length, knownTotal: total, keepsOlderRows: true };
  const request = mailbox && { mailbox, params: selectCurrentListQuery(state), ...extent };
  const answers = await Promise.all([
    dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
    request && dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false })),
  ]);
  const hasFailed = answers.some((answer) => answer && answer.error !== undefined);
  if (hasFailed && account.isCurrent()) showErrorToast('Failed to refresh messages');
};

/** The committed folder's list from the store, and the functions that load more of it or refresh it. */
export function useCommittedList() {
  const dispatch = useAppDispatch();
  const { isLoading, haveFoldersFailed, beginning, askAgain } = useMailData();

  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const hasFolders = useAppSelector((state) => state.mailbox.data.length > 0);
  const aliases = useAppSelector((state) => state.alias.data);
  const { userAddress } = useUserIdentity();
  const day = useMailDay();
  // For a moment after a commit the store still holds the former folder's list.
  const page = useAppSelector(({ message }) => (message.dataMailboxId === committedId ? message.data : null));
  const isFiltered = useAppSelector((state) => hasMessageFilters(state.message.filter));
  const { rows } = getOutbox(useStore<StoreState>());
  const unstored = useSyncExternalStore(rows.listen, rows.get);
  const results = page?.results;
  const messages = useMemo(
    () => (isFiltered ? results : withUnstoredDrafts(results, unstored, committedId)),
    [results, isFiltered, unstored, committedId],
  );
  const items = useMemo(
    () => (messages ? buildEmailItems({ messages, aliases, userAddress, day }) : null),
    [messages, aliases, userAddress, day],
  );

  const { attempt: nextPage, loadNextPage, endPause } = useNextPage(committedId, page?.nextCursor);
  const [isRefreshing, setIsRefreshing] = useState(false);
  const onRefresh = useStableCallback(async () => {
    if (isRefreshing) return;
    endPause();
    setIsRefreshing(true);
    await dispatch(refresh());
    setIsRefreshing(false);
  });

  const onRetry = useStableCallback(() => {
    askAgain();
    endPause();
  });

  const live = useMemo(
    () => ({
      /** Null until the committed folder's list has arrived. */
      page,
      items,
      beginning,
      nextPage,
      isRefreshing,
      onLoadMore: loadNextPage,
      onScrollStart: endPause,
      onRefresh,
      onRetry,
    }),
    [page, items, beginning, nextPage, isRefreshing, loadNextPage, endPause, onRefresh, onRetry],
  );
  const isTitlePending = !hasFolders && !haveFoldersFailed;
  return useMemo(
    () => ({
      live,
      items: items ?? NO_ITEMS,
      isLoading,
      /** The folders have not been loaded yet. */
      isTitlePending,
    }),
    [live, items, isLoading, isTitlePending],
  );
}

export type CommittedList = ReturnType<typeof useCommittedList>;
export type LiveList = CommittedList['live'];
