import { useEffect, useMemo, useState } from 'react';
import { messageApi } from '@/mail/lists/messageApi';
import { buildMessageListQueryString } from '@/mail/lists/messageList';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { createRetries } from '@/mail/live/retries';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/** Requests a page and returns whether it has arrived. The store adds its rows to the list. */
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
  /** The first page is still loading. */
  isLoading: boolean;
}

/** The state of one list. Each folder, filter and address begins with a new one. */
interface ListRun {
  listKey: string;
  isUnderWay: boolean;
  /**
   * The last requested cursor. It isn't requested again until the list has another one, in case the service returns the
   * same cursor for ever.
   */
  askedCursor?: string;
  isOver: boolean;
}

/**
 * Loads the next page of the committed list, one request at a time. After a failure it tries again until the page
 * arrives.
 */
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
      retries.reset();
      setIsLoadingMore(false);
    } else {
      run.askedCursor = undefined;
      retries.schedule();
    }
  });
  const retries = useMemo(() => createRetries(loadNextPage), [loadNextPage]);

  useEffect(() => {
    run.isOver = false;
    return () => {
      run.isOver = true;
      retries.stop();
      retries.reset();
      setIsLoadingMore(false);
    };
  }, [run, retries]);
  useEffect(() => {
    if (run.askedCursor !== nextCursor) run.askedCursor = undefined;
  }, [run, nextCursor]);

  /** Ends the pause before the next attempt, because the user scrolls or pulls the list. */
  const endPause = useStableCallback(() => {
    if (!isLoadingMore || run.isUnderWay) return;
    retries.stop();
    void loadNextPage();
  });

  return {
    /** Stays true between two attempts, so that the list keeps its loading row. */
    isLoadingMore,
    /** Absent while a page is loading or when there is none: the list calls it whenever it comes near its end. */
    loadNextPage: isLoading || isLoadingMore || !nextCursor ? undefined : loadNextPage,
    endPause,
  };
}
