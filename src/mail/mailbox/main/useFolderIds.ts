import { useMemo } from 'react';
import { useAppSelector } from '@/store/hooks';

/** The folders in their order. The same list until one comes, goes or trades places, whatever their counters do. */
export function useFolderIds(): readonly string[] {
  const text = useAppSelector((state) => state.mailbox.data.map(({ id }) => id).join());
  return useMemo(() => (text ? text.split(',') : []), [text]);
}
