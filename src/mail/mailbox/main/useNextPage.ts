import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { messageApi } from '@/mail/lists/messageApi';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { createRetries } from '@/mail/live/retries';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { NO_ATTEMPT } from '../list/pageContent';

/**
 * Reads the next page of the committed list, one request at a time. After a failure it tries again until the page
 * arrives. The store adds its rows to the list.
 */
export function useNextPage(mailbox: string | undefined, nextCursor: string | undefined) {
  const dispatch = useAppDispatch();
  const query = useAppSelector(selectCurrentListQuery);
  /** A new object for each folder, filter, address and cursor, and also when one of them returns. */
  const request = useMemo(() => {
    if (!mailbox || !nextCursor) return null;
    const params = `${query}${query ? '&' : '?'}cursor=${nextCursor}`;
    return { mailbox, params, isCursorPagination: true };
  }, [mailbox, query, nextCursor]);
  const [last, setLast] = useState({ request, attempt: NO_ATTEMPT });
  const attempt = last.request === request ? last.attempt : NO_ATTEMPT;
  const awaited = useRef<typeof request>(null);

  const load = useStableCallback(async () => {
    if (!request || awaited.current === request) return;
    awaited.current = request;
    retries.stop();
    setLast({ request, attempt: { ...attempt, isUnderWay: true } });
    const { data } = await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
    if (awaited.current !== request) return;
    awaited.current = null;
    // A page that names itself as the next one would be requested for ever.
    const hasFailed = data === undefined || data.nextCursor === nextCursor;
    setLast({ request, attempt: { isUnderWay: false, hasFailed } });
    if (hasFailed) retries.schedule();
  });
  const retries = useMemo(() => createRetries(load), [load]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another page is the next one
  useEffect(
    () => () => {
      awaited.current = null;
      retries.stop();
      retries.reset();
    },
    [request, retries],
  );

  return {
    attempt,
    /** Another function for each page, so that a list which is still near its end calls it again. */
    // biome-ignore lint/correctness/useExhaustiveDependencies: see above
    loadNextPage: useCallback(() => void load(), [request, load]),
    /** Ends the pause before the next attempt, because the user scrolls, pulls the list or asks for it. */
    endPause: useStableCallback(() => {
      if (attempt.hasFailed) void load();
    }),
  };
}
