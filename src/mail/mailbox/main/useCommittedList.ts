import { useMemo, useState, useSyncExternalStore } from 'react';
import { unstoredDrafts, withUnstoredDrafts } from '@/mail/drafts/unstoredDrafts';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { mailboxApi } from '../../folders/mailboxApi';
import { messageApi } from '../../lists/messageApi';
import { hasMessageFilters } from '../../lists/messageList';
import { selectCurrentListQuery } from '../../lists/messageListSelectors';
import { buildEmailItems, NO_ITEMS } from '../list/emailItems';
import { useMailData } from './useMailData';
import { useNextPage } from './useNextPage';
import { useUserIdentity } from './useUserIdentity';

/** Folders and list anew, because the user asks. What fails leaves everything as it is. */
const refresh = (): AppThunk<Promise<unknown>> => (dispatch, getState) => {
  const mailbox = getState().mailbox.selected?.id;
  const request = mailbox && { mailbox, params: selectCurrentListQuery(getState()) };
  return Promise.all([
    dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
    request && dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false })),
  ]);
};

/** The list of the committed folder, as the store holds it, and everything that reads it on or anew. */
export function useCommittedList() {
  const dispatch = useAppDispatch();
  const { isLoading, isStale, haveFoldersFailed } = useMailData();
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const hasFolders = useAppSelector((state) => state.mailbox.data.length > 0);
  const aliases = useAppSelector((state) => state.alias.data);
  const { userAddress } = useUserIdentity();
  // For a moment after a commit the store still holds the former folder's list.
  const page = useAppSelector(({ message }) => (message.dataMailboxId === committedId ? message.data : null));
  const isFiltered = useAppSelector((state) => hasMessageFilters(state.message.filter));
  const unstored = useSyncExternalStore(unstoredDrafts.listen, unstoredDrafts.get);
  const results = page?.results;
  const messages = useMemo(
    () => (isFiltered ? results : withUnstoredDrafts(results, unstored, committedId)),
    [results, isFiltered, unstored, committedId],
  );
  const items = useMemo(
    () => (messages ? buildEmailItems({ messages, aliases, userAddress }) : null),
    [messages, aliases, userAddress],
  );

  const { isLoadingMore, loadNextPage, endPause } = useNextPage({
    mailboxId: committedId,
    nextCursor: page?.nextCursor,
    isLoading,
  });
  const [isRefreshing, setIsRefreshing] = useState(false);
  const onRefresh = useStableCallback(async () => {
    if (isRefreshing) return;
    endPause();
    setIsRefreshing(true);
    await dispatch(refresh());
    setIsRefreshing(false);
  });

  const live = useMemo(
    () => ({
      /** Null until the list is the folder's own. */
      items,
      isStale,
      isLoadingMore,
      isRefreshing,
      /** Absent while the next page must wait. */
      onLoadMore: loadNextPage,
      onScrollStart: endPause,
      onRefresh,
    }),
    [items, isStale, isLoadingMore, isRefreshing, loadNextPage, endPause, onRefresh],
  );
  return {
    live,
    items: items ?? NO_ITEMS,
    isLoading,
    /** Nothing is known of the folders yet. */
    isTitlePending: !hasFolders && !haveFoldersFailed,
  };
}

export type CommittedList = ReturnType<typeof useCommittedList>;
export type LiveList = CommittedList['live'];
