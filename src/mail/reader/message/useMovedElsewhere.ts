import { useEffect } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { isLeaving } from '../../lists/wishes';
import type { useOpenMessage } from './useOpenMessage';

/**
 * Follows the open message when another device has moved it, because the service knows it only in its new folder. While
 * this device is moving it, it stays in its old folder until the service has confirmed.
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
