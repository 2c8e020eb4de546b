import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useGetLocalSessionsQuery, useGetProfileQuery } from '@/auth/userApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { useGetMailboxesQuery } from '../../folders/mailboxApi';
import { useGetMessagesQuery } from '../../lists/messageApi';
import { hasMessageFilters } from '../../lists/messageList';
import { selectAllMailQuery, selectCurrentListQuery } from '../../lists/messageListSelectors';
import { useRetry } from '../../live/useRetry';
import { isFirstPageFresh, isFirstPageKnown, selectFirstPage, showFolder, showQuery } from './shownList';

/** The age in seconds from which a list that is known anyway is read anew. */
const REREAD_AFTER_S = 30;

/** Asks for the folders and for the messages of the selected one, whenever what is there is too old. Their answers go to the store. */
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

  const isKnown = !isMarkedStale && isFirstPageKnown(firstPage, hasFilter);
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

  const hasListFailed = (selectedId ? listRequest : folderRequest).error !== undefined;
  return {
    isLoading: profileRequest.isLoading || folderRequest.isLoading || listRequest.isLoading,
    /** What could not be read stays so while it is asked for again. */
    haveFoldersFailed: folderRequest.error !== undefined,
    hasListFailed,
    isTrying: hasListFailed && (folderRequest.isFetching || listRequest.isFetching),
    askAgain,
    /** The selected folder's list is being read, for the first time or anew. */
    isStale: selectedId !== undefined && listRequest.isFetching,
  };
}

/** When the user came to a list: what was read shortly before need not be read again. */
function useOpenedAt(list: string): number {
  const [opened, setOpened] = useState(() => ({ list, at: Date.now() }));
  if (opened.list !== list) setOpened({ list, at: Date.now() });
  return opened.at;
}

/** Before the screen is painted, so that no list is ever seen under another folder's name or another filter. */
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
