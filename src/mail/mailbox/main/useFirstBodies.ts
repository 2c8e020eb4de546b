import { useMemo } from 'react';
import { useAppSelector } from '@/app/storeHooks';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { isMailboxType } from '@/mail/store/folderModel';
import { useMessageBodyPrefetch } from '@/mail/store/useMessageBodyPrefetch';
import type { CommittedList } from './useCommittedList';

/** Further down nobody opens a message first. */
const CONSIDERED_ROWS = 30;

/** Reads the messages ahead that the user is likely to open first, once the list has settled. */
export function useFirstBodies({ items, committed, live, isLoading }: CommittedList, userId?: string): void {
  const isOpen = useAppSelector(selectIsOpen);
  useMessageBodyPrefetch({
    emails: useMemo(() => items.slice(0, CONSIDERED_ROWS), [items]),
    enabled: isOpen && !isLoading && !live.isStale,
    isDraftsFolder: isMailboxType(committed, 'drafts'),
    userId,
  });
}
