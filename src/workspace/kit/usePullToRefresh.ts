import { useEffect, useRef, useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** The spinner ends if no request has begun by then. */
export const PULL_TO_REFRESH_START_TIMEOUT_MS = 1500;
/** The spinner ends by then even if the request is still running. */
export const PULL_TO_REFRESH_MAX_MS = 15_000;

/** Shows the spinner until the request that the pull has started is over. */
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
