import { useEffect, useRef, useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** How long a pull waits for its request to begin. */
export const PULL_TO_REFRESH_START_TIMEOUT_MS = 1500;
/** The request may go on for longer than anybody looks at a spinner. */
export const PULL_TO_REFRESH_MAX_MS = 15_000;

/** The spinner of a pull turns until the request that the pull began has ended. */
export function usePullToRefresh(isFetching: boolean, refetch: () => void) {
  const [refreshing, setRefreshing] = useState(false);
  const hasBegun = useRef(false);

  useEffect(() => {
    if (!refreshing) return;
    if (isFetching) hasBegun.current = true;
    else if (hasBegun.current) setRefreshing(false);
  }, [refreshing, isFetching]);

  useEffect(() => {
    if (!refreshing) return;
    const end = () => setRefreshing(false);
    const start = setTimeout(() => hasBegun.current || end(), PULL_TO_REFRESH_START_TIMEOUT_MS);
    const limit = setTimeout(end, PULL_TO_REFRESH_MAX_MS);
    return () => {
      clearTimeout(start);
      clearTimeout(limit);
    };
  }, [refreshing]);

  const onRefresh = useStableCallback(() => {
    hasBegun.current = false;
    setRefreshing(true);
    refetch();
  });
  return { refreshing, onRefresh };
}
