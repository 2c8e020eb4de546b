import { useEffect, useRef } from 'react';

/** After a failure a list is asked for again by itself, each time after twice as long. */
export const FIRST_PAUSE_MS = 5000;

interface RetriedRequest {
  isError: boolean;
  isSuccess: boolean;
  refetch: () => unknown;
}

/** Nobody has to come back to a page to see whether the service answers again. */
export function useRetry({ isError, isSuccess, refetch }: RetriedRequest): void {
  const failures = useRef(0);
  useEffect(() => {
    if (isSuccess) failures.current = 0;
    if (!isError) return;
    const timer = setTimeout(refetch, FIRST_PAUSE_MS * 2 ** failures.current);
    failures.current += 1;
    return () => clearTimeout(timer);
  }, [isError, isSuccess, refetch]);
}
