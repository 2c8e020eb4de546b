import { useMemo } from 'react';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { isMailboxType } from '@/mail/folders/folderModel';
import { useMessageBodyPrefetch } from '@/mail/lists/prefetch/useMessageBodyPrefetch';
import { useAppSelector } from '@/store/hooks';
import type { CommittedList } from './useCommittedList';
import { useUserIdentity } from './useUserIdentity';

/** Users rarely begin with a message further down. */
const CONSIDERED_ROWS = 30;

/** Loads the messages in advance that the user is likely to open first, once the list has loaded. */
export function useFirstBodies({ items, live, isLoading }: CommittedList): void {
  const committed = useAppSelector((state) => state.mailbox.selected);
  const { userId } = useUserIdentity();
  const isOpen = useAppSelector(selectIsOpen);
  useMessageBodyPrefetch({
    emails: useMemo(() => items.slice(0, CONSIDERED_ROWS), [items]),
    enabled: isOpen && !isLoading && !live.beginning.isUnderWay,
    isDraftsFolder: isMailboxType(committed, 'drafts'),
    userId,
  });
}
