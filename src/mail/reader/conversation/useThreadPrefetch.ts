import { useMemo } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import type { PrefetchItem } from '@/mail/lists/prefetch/bodyPrefetch';
import { useMessageBodyPrefetch } from '@/mail/lists/prefetch/useMessageBodyPrefetch';
import type { MessageRow } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import type { Conversation } from './useConversation';

const toItem = ({ id, mailbox, encrypted, encryptionType, encryptedContent }: MessageRow): PrefetchItem => ({
  id: String(id),
  mailboxId: mailbox,
  encrypted,
  encryptionType,
  encryptedContent,
});

interface ThreadPrefetch {
  /** Only the first and the last of the earlier messages are shown. */
  isCollapsed: boolean;
  isEnabled: boolean;
}

/**
 * Loads the other messages of the thread ahead. Returns a function that loads one at once, for the row that the user is
 * pressing.
 */
export function useThreadPrefetch(
  { previous, next }: Conversation,
  { isCollapsed, isEnabled }: ThreadPrefetch,
): (row: MessageRow) => void {
  const userId = useAppSelector(userSelectors.getMailOwnerId);
  const emails = useMemo(() => {
    const shown = isCollapsed ? [...previous.slice(0, 1), ...previous.slice(-1)] : previous;
    return [...shown, ...next].map(toItem);
  }, [previous, next, isCollapsed]);
  const { prefetchMessageBody } = useMessageBodyPrefetch({
    emails,
    enabled: isEnabled,
    isDraftsFolder: false,
    userId,
  });
  return useStableCallback((row: MessageRow) => void prefetchMessageBody(toItem(row)));
}
