import { useSyncExternalStore } from 'react';
import type { EmailListItem } from '../rows/emailListItem';
import type { ListActions, ShownFlags } from '../types';

type FlagSource = Pick<ListActions, 'getShownFlags' | 'listenToFlags'>;

/** For the element of a row: the read and starred state that it shows. */
export function useShownFlags({ getShownFlags, listenToFlags }: FlagSource, item: EmailListItem): ShownFlags {
  const isRead = useSyncExternalStore(listenToFlags, () => getShownFlags(item).isRead);
  const isStarred = useSyncExternalStore(listenToFlags, () => getShownFlags(item).isStarred);
  return { isRead, isStarred };
}
