import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { isLeaving } from '@/mail/lists/wishes';
import type { MessageRow } from '@/mail/records';
import type { StoreState } from '@/store/state';
import type { useOpenMessage } from './useOpenMessage';

/**
 * Follows the open message when another device has moved it, because the service knows it only in its new folder. While
 * this device is moving it, it stays in its old folder until the service has confirmed.
 */
export function useMovedElsewhere(
  { mailbox, message, follow }: Pick<ReturnType<typeof useOpenMessage>, 'mailbox' | 'message' | 'follow'>,
  /** The message as its thread names it. */
  named: MessageRow | undefined,
): void {
  const store = useStore<StoreState>();
  const id = message?.id;
  const folder = named?.mailbox;
  const seen = named?.seen;
  useEffect(() => {
    if (id === undefined || !folder || folder === mailbox || isLeaving(store, { mailbox, id })) return;
    follow(folder, seen);
  }, [store, mailbox, id, folder, seen, follow]);
}
