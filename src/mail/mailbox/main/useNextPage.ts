import { useEffect, useMemo, useState } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { messageApi } from '../../lists/messageApi';
import { buildMessageListQueryString } from '../../lists/messageList';
import { selectCurrentListQuery } from '../../lists/messageListSelectors';
import { createPatience } from '../../live/patience';

/** Answers whether the page came. The list on screen takes its rows from the answer. */
const loadPage =
  (mailbox: string, cursor: string): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { message, alias } = getState();
    const params = buildMessageListQueryString(message.filter, alias.selected?.id, { cursor });
    const request = { mailbox, params, isCursorPagination: true };
    const { data } = await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
    return data !== undefined;
  };

interface NextPageOptions {
  /** The committed folder. */
  mailboxId: string | undefined;
  nextCursor: string | undefined;
  /** The first page is still on its way. */
  isLoading: boolean;
}

/** What happened to one list: each folder, filter and address begins with a clean slate. */
interface ListRun {
  listKey: string;
  isUnderWay: boolean;
  /** Until the list ends at another cursor: a service that repeats itself is not asked for ever. */
  askedCursor?: string;
  isOver: boolean;
}

/** Loads the next page of the committed list, one request at a time. A page that does not come is asked for until it does. */
export function useNextPage({ mailboxId, nextCursor, isLoading }: NextPageOptions) {
  const dispatch = useAppDispatch();
  const listKey = `${mailboxId}${useAppSelector(selectCurrentListQuery)}`;
  const run = useMemo<ListRun>(() => ({ listKey, isUnderWay: false, isOver: false }), [listKey]);
  const [isLoadingMore, setIsLoadingMore] = useState(false);

  const loadNextPage = useStableCallback(async () => {
    if (run.isUnderWay) return;
    if (!mailboxId || !nextCursor || nextCursor === run.askedCursor) return setIsLoadingMore(false);
    run.isUnderWay = true;
    run.askedCursor = nextCursor;
    setIsLoadingMore(true);
    const hasCome = await dispatch(loadPage(mailboxId, nextCursor));
    run.isUnderWay = false;
    if (run.isOver) return;
    if (hasCome) {
      patience.forget();
      setIsLoadingMore(false);
    } else {
      run.askedCursor = undefined;
      patience.wait();
    }
  });
  const patience = useMemo(() => createPatience(loadNextPage), [loadNextPage]);

  useEffect(() => {
    run.isOver = false;
    return () => {
      run.isOver = true;
      patience.stop();
      patience.forget();
      setIsLoadingMore(false);
    };
  }, [run, patience]);
  useEffect(() => {
    if (run.askedCursor !== nextCursor) run.askedCursor = undefined;
  }, [run, nextCursor]);

  /** The user scrolls or pulls: whoever does wants more mail now. */
  const endPause = useStableCallback(() => {
    if (!isLoadingMore || run.isUnderWay) return;
    patience.stop();
    void loadNextPage();
  });

  return {
    /** Also between two attempts: the list goes on below. */
    isLoadingMore,
    /** Absent while a page is awaited, and while none is known: the list asks whenever it may. */
    loadNextPage: isLoading || isLoadingMore || !nextCursor ? undefined : loadNextPage,
    endPause,
  };
}
