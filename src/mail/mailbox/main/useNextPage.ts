import { useEffect, useMemo, useState } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { messageApi } from '../../lists/messageApi';
import { buildMessageListQueryString } from '../../lists/messageList';
import { selectCurrentListQuery } from '../../lists/messageListSelectors';
import { FIRST_PAUSE_MS } from './useRetry';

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
  failures: number;
  pause?: ReturnType<typeof setTimeout>;
  isOver: boolean;
}

/** Loads the next page of the committed list, one request at a time. */
export function useNextPage({ mailboxId, nextCursor, isLoading }: NextPageOptions) {
  const dispatch = useAppDispatch();
  const listKey = `${mailboxId}${useAppSelector(selectCurrentListQuery)}`;
  const run = useMemo<ListRun>(() => ({ listKey, isUnderWay: false, failures: 0, isOver: false }), [listKey]);
  const [phase, setPhase] = useState<'ready' | 'loading' | 'paused'>('ready');

  useEffect(() => {
    run.isOver = false;
    return () => {
      run.isOver = true;
      clearTimeout(run.pause);
      setPhase('ready');
    };
  }, [run]);
  useEffect(() => {
    if (run.askedCursor !== nextCursor) run.askedCursor = undefined;
  }, [run, nextCursor]);

  const loadNextPage = useStableCallback(async () => {
    if (run.isUnderWay || !mailboxId || !nextCursor || nextCursor === run.askedCursor) return;
    run.isUnderWay = true;
    run.askedCursor = nextCursor;
    setPhase('loading');
    const hasCome = await dispatch(loadPage(mailboxId, nextCursor));
    run.isUnderWay = false;
    if (run.isOver) return;
    if (hasCome) {
      run.failures = 0;
      setPhase('ready');
    } else {
      run.askedCursor = undefined;
      run.pause = setTimeout(setPhase, FIRST_PAUSE_MS * 2 ** run.failures, 'ready');
      run.failures += 1;
      setPhase('paused');
    }
  });

  /** The user scrolls or pulls: whoever does wants more mail now. */
  const endPause = useStableCallback(() => {
    if (phase !== 'paused') return;
    clearTimeout(run.pause);
    setPhase('ready');
  });

  return {
    isLoadingMore: phase === 'loading',
    /** Absent while the first page is awaited and during the pause after a failure: the list asks whenever it may. */
    loadNextPage: isLoading || phase === 'paused' ? undefined : loadNextPage,
    endPause,
  };
}
