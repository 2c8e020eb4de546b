import { useMemo } from 'react';
import { useAsOfNow } from '@/ui/hooks';

/** The same date until the day is over. */
export function useToday(): Date {
  const midnight = useAsOfNow(() => new Date().setHours(0, 0, 0, 0));
  return useMemo(() => new Date(midnight), [midnight]);
}
