import { useMemo, useState } from 'react';
import { aliasActions } from '@/addresses/aliasSlice';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { mailboxApi } from '../../folders/mailboxApi';
import { messageApi } from '../../lists/messageApi';
import { hasMessageFilters } from '../../lists/messageList';
import { selectCurrentListQuery } from '../../lists/messageListSelectors';
import { messageActions } from '../../lists/messageSlice';
import { buildEmailItems } from '../list/emailItems';
import type { LiveList } from '../list/MailboxPage';
import { useMailData } from './useMailData';
import { useNextPage } from './useNextPage';

/** Folders and list anew, because the user asks. What fails leaves everything as it is. */
const refresh = (): AppThunk<Promise<unknown>> => (dispatch, getState) => {
  const mailbox = getState().mailbox.selected?.id;
  const request = mailbox && { mailbox, params: selectCurrentListQuery(getState()) };
  return Promise.all([
    dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false })),
    request && dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false })),
  ]);
};

/** The list of the committed folder, as the store holds it, and everything that changes it as a whole. */
export function useCommittedList(userAddress: string | undefined) {
  const dispatch = useAppDispatch();
  const mail = useMailData();
  const { messages, dataMailboxId, isStale } = mail;
  const committed = useAppSelector((state) => state.mailbox.selected);
  const filter = useAppSelector((state) => state.message.filter);
  const alias = useAppSelector((state) => state.alias.selected);
  const aliases = useAppSelector((state) => state.alias.data);

  const rows = messages?.results;
  const items = useMemo(
    () => buildEmailItems({ messages: rows, aliases, userAddress }),
    [rows, aliases, userAddress],
  );

  const nextPage = useNextPage({
    mailboxId: committed?.id,
    nextCursor: messages?.nextCursor,
    isLoading: mail.isLoading,
  });
  const { isLoadingMore, loadNextPage, endPause } = nextPage;

  const [isRefreshing, setIsRefreshing] = useState(false);
  const onRefresh = useStableCallback(async () => {
    if (isRefreshing) return;
    endPause();
    setIsRefreshing(true);
    await dispatch(refresh());
    setIsRefreshing(false);
  });
  const resetFilters = useStableCallback(() => {
    dispatch(messageActions.setFilter('all'));
    dispatch(aliasActions.setSelected(null));
  });

  const live = useMemo<LiveList>(
    () => ({
      items,
      mailboxId: dataMailboxId,
      isStale,
      isLoadingMore,
      isRefreshing,
      onLoadMore: loadNextPage,
      onScrollStart: endPause,
      onRefresh,
    }),
    [items, dataMailboxId, isStale, isLoadingMore, isRefreshing, loadNextPage, endPause, onRefresh],
  );

  const isTitlePending = mail.mailboxes.length === 0 && !mail.isMailboxesError;
  return {
    folders: mail.mailboxes,
    committed,
    items,
    live,
    isTitlePending,
    isLoading: mail.isLoading,
    filter,
    alias,
    aliases,
    userAddress,
    hasFilterWords: hasMessageFilters(filter),
    hasAppliedFilter: hasMessageFilters(filter) || alias !== null,
    resetFilters,
  };
}

export type CommittedList = ReturnType<typeof useCommittedList>;
