import { useMemo } from 'react';
import { useAppSelector } from '@/store/hooks';

/** The ids of the folders in their order. The array stays the same object when only counters change. */
export function useFolderIds(): readonly string[] {
  const text = useAppSelector((state) => state.mailbox.data.map(({ id }) => id).join());
  return useMemo(() => (text ? text.split(',') : []), [text]);
}
