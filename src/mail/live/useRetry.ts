import { useEffect, useMemo } from 'react';
import { useStableCallback } from '@/ui/hooks';
import { createPatience } from './patience';

interface RetriedRequest {
  isError: boolean;
  isSuccess: boolean;
  refetch: () => unknown;
}

/** Repeats a failed request while its page is open, without a tap. */
export function useRetry({ isError, isSuccess, refetch }: RetriedRequest): void {
  const askAgain = useStableCallback(refetch);
  const patience = useMemo(() => createPatience(askAgain), [askAgain]);
  useEffect(() => {
    if (isSuccess) patience.forget();
    if (isError) patience.wait();
    return patience.stop;
  }, [isError, isSuccess, patience]);
}
