import { useMemo } from 'react';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { useMessageBodyPrefetch } from '@/mail/lists/prefetch/useMessageBodyPrefetch';
import { useAppSelector } from '@/store/hooks';
import { isMailboxType } from '../../folders/folderModel';
import type { CommittedList } from './useCommittedList';
import { useUserIdentity } from './useUserIdentity';

/** Further down nobody opens a message first. */
const CONSIDERED_ROWS = 30;

/** Reads the messages ahead that the user is likely to open first, once the list has settled. */
export function useFirstBodies({ items, live, isLoading }: CommittedList): void {
  const committed = useAppSelector((state) => state.mailbox.selected);
  const { userId } = useUserIdentity();
  const isOpen = useAppSelector(selectIsOpen);
  useMessageBodyPrefetch({
    emails: useMemo(() => items.slice(0, CONSIDERED_ROWS), [items]),
    enabled: isOpen && !isLoading && !live.isStale,
    isDraftsFolder: isMailboxType(committed, 'drafts'),
    userId,
  });
}
