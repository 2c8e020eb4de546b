import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useGetLocalSessionsQuery, useGetProfileQuery } from '@/auth/userApi';
import { useGetMailboxesQuery } from '@/mail/folders/mailboxApi';
import { useGetMessagesQuery } from '@/mail/lists/messageApi';
import { hasMessageFilters } from '@/mail/lists/messageList';
import { selectAllMailQuery, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { useRetry } from '@/mail/live/useRetry';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { isFirstPageFresh, selectFirstPage, showFolder, showQuery } from './shownList';

/** A list older than this many seconds is refreshed when the user opens it. */
const REREAD_AFTER_S = 30;

/**
 * Loads the folders and the selected folder's messages when they are missing or too old. The answers go to the store.
 */
export function useMailData() {
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const selectedId = useAppSelector((state) => state.mailbox.selected?.id);
  const query = useAppSelector(selectCurrentListQuery);
  const hasFilter = useAppSelector((state) => hasMessageFilters(state.message.filter));
  const allMailQuery = useAppSelector(selectAllMailQuery);
  const firstPage = useAppSelector(
    useMemo(() => selectFirstPage(selectedId ?? '', allMailQuery), [selectedId, allMailQuery]),
  );
  const isMarkedStale = useAppSelector(
    (state) => selectedId !== undefined && state.message.staleMailboxIds.includes(selectedId),
  );

  const isKnown = !isMarkedStale && firstPage.data !== undefined;
  const openedAt = useOpenedAt(`${selectedId}?${query}`);
  const isFresh = isKnown && !hasFilter && isFirstPageFresh(firstPage, openedAt);

  const skip = !isAuthenticated;
  const onMount = { skip, refetchOnMountOrArgChange: true };
  const profileRequest = useGetProfileQuery({ isMount: true }, onMount);
  const sessionsRequest = useGetLocalSessionsQuery(undefined, onMount);
  const folderRequest = useGetMailboxesQuery({ mailbox: selectedId ?? '' }, { skip });
  const listRequest = useGetMessagesQuery(
    { mailbox: selectedId ?? '', params: query, isValidating: false },
    { skip: skip || !selectedId || isFresh, refetchOnMountOrArgChange: isKnown ? REREAD_AFTER_S : true },
  );
  useRetry(profileRequest);
  useRetry(sessionsRequest);
  useRetry(folderRequest);
  useRetry(listRequest);
  const askAgain = useStableCallback(() => {
    for (const { error, refetch } of [folderRequest, listRequest]) if (error) void refetch();
  });

  useShownList(selectedId, query);

  const { isFetching, error } = selectedId ? listRequest : folderRequest;
  const hasFailed = error !== undefined;
  return {
    isLoading: profileRequest.isLoading || folderRequest.isLoading || listRequest.isLoading,
    /** Stays true during a new attempt. */
    haveFoldersFailed: folderRequest.error !== undefined,
    beginning: useMemo(() => ({ isUnderWay: isFetching, hasFailed }), [isFetching, hasFailed]),
    askAgain,
  };
}

/** The time at which the user opened the list. It decides whether the cached list is too old. */
function useOpenedAt(list: string): number {
  const [opened, setOpened] = useState(() => ({ list, at: Date.now() }));
  if (opened.list !== list) setOpened({ list, at: Date.now() });
  return opened.at;
}

/** Before the screen is painted, so that no list appears under another folder's name or another filter. */
function useShownList(selectedId: string | undefined, query: string): void {
  const dispatch = useAppDispatch();
  const before = useRef<{ selectedId?: string; query?: string }>({});
  useLayoutEffect(() => {
    const { current } = before;
    before.current = { selectedId, query };
    if (selectedId === undefined) return;
    if (selectedId !== current.selectedId) dispatch(showFolder(selectedId));
    else if (query !== current.query) dispatch(showQuery(selectedId, query));
  }, [selectedId, query, dispatch]);
}
