import { useMemo } from 'react';
import { useAsOfNow } from '@/ui/hooks';

/** Returns the same `Date` object until midnight. */
export function useToday(): Date {
  const midnight = useAsOfNow(() => new Date().setHours(0, 0, 0, 0));
  return useMemo(() => new Date(midnight), [midnight]);
}
