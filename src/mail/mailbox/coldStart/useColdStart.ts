import { useEffect, useLayoutEffect, useRef } from 'react';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { selectAllMailQuery } from '@/mail/lists/messageListSelectors';
import { findStoredMailOwner } from '@/mail/lists/storedMailOwner';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useFolderIds } from '../main/useFolderIds';
import { fetchNeighbours } from './fetchNeighbours';
import { seedFolders, seedShownFolder } from './seedFolders';

/** Shows kept mail for each account that becomes active, and loads the folders beside each one that the user opens. */
export function useColdStart(): void {
  const dispatch = useAppDispatch();
  const mailboxIds = useFolderIds();
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const isOpen = useAppSelector(selectIsOpen);
  const ownerId = useAppSelector(findStoredMailOwner);
  const userId = isOpen ? ownerId : null;
  const query = useAppSelector(selectAllMailQuery);
  const seededUserId = useRef<string | null>(null);

  useLayoutEffect(() => {
    if (userId && userId !== seededUserId.current) dispatch(seedShownFolder(userId));
  }, [userId, dispatch]);
  // Before the effect below, which asks the service only for pages that are missing.
  useEffect(() => {
    if (!userId || userId === seededUserId.current) return;
    seededUserId.current = userId;
    dispatch(seedFolders(userId));
  }, [userId, dispatch]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for other folders and another address
  useEffect(() => {
    if (isOpen && mailboxIds.length > 0) return dispatch(fetchNeighbours());
  }, [isOpen, mailboxIds, committedId, query, dispatch]);
}
