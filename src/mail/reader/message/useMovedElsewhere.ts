import { useEffect } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { isLeaving } from '../../lists/wishes';
import type { useOpenMessage } from './useOpenMessage';

/**
 * Follows the open message into the folder to which another device has moved it: the service knows it only there. What the
 * user has moved here lies in its old folder until the service has done it.
 */
export function useMovedElsewhere(
  { mailbox, message, follow }: Pick<ReturnType<typeof useOpenMessage>, 'mailbox' | 'message' | 'follow'>,
  folder: string | undefined,
): void {
  const store = useStore<StoreState>();
  const id = message?.id;
  useEffect(() => {
    if (id === undefined || !folder || folder === mailbox || isLeaving(store, { mailbox, id })) return;
    follow(folder);
  }, [store, mailbox, id, folder, follow]);
}
