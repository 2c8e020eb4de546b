import { useEffect, useMemo } from 'react';
import { useStableCallback } from '@/ui/hooks';
import { createRetries } from './retries';

interface RetriedRequest {
  isError: boolean;
  isSuccess: boolean;
  refetch: () => unknown;
}

/** Repeats a failed request while its page is open, without a tap. */
export function useRetry({ isError, isSuccess, refetch }: RetriedRequest): void {
  const askAgain = useStableCallback(refetch);
  const retries = useMemo(() => createRetries(askAgain), [askAgain]);
  useEffect(() => {
    if (isSuccess) retries.reset();
    if (isError) retries.schedule();
    return retries.stop;
  }, [isError, isSuccess, retries]);
}
