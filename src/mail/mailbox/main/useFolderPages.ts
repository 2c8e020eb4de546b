/*
 * Sets up the folder pager and decides which folder pages are mounted. The pager reports its
 * movement into a signal that the mounting hook reads, and a commit from the pager becomes the
 * selected folder in the store.
 */
import { useMemo, useState } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { createSignal } from '@/platform/signal';
import { useAppDispatch } from '@/store/hooks';
import { mailboxActions } from '../../folders/mailboxSlice';
import { messageActions } from '../../lists/messageSlice';
import type { GestureGuard } from '../pager/gestureGuard';
import { useFolderPager } from '../pager/useFolderPager';
import { useMountedPages } from '../pager/useMountedPages';
import type { ListOnScreen } from '../types';

/** Ties the tab bar of the header to the pager below it. */
export const TAB_BAR_LINK = 'main-header-tabs';

interface FolderPagesOptions {
  folders: readonly MailboxRecord[];
  committedId: string | undefined;
  guard: GestureGuard;
  screen: ListOnScreen;
}

/** The pager with all that its pages show, and the one way from a page to the committed folder. */
export function useFolderPages(options: FolderPagesOptions) {
  const { folders, committedId, guard, screen } = options;
  const dispatch = useAppDispatch();
  // The state's setter is left out, so the same signal lasts for the component's lifetime.
  const [isPagerMoving] = useState(() => createSignal(false));

  // Joining the ids gives a text that compares by value: new folder records with the same ids,
  // such as after a counter change, keep the same array. An empty text needs its own case, because
  // splitting it would give one empty id.
  const idsText = folders.map(({ id }) => id).join();
  const mailboxIds = useMemo(() => (idsText ? idsText.split(',') : []), [idsText]);

  const pager = useFolderPager({
    folders,
    committedId,
    guard,
    onMovingChange: isPagerMoving.set,
    // An id without a folder changes nothing. The selection and filter are reset before the folder
    // changes, so the new folder is never selected in the store with the former filter.
    onCommit: (mailboxId) => {
      const folder = folders.find(({ id }) => id === mailboxId);
      if (!folder) return;
      screen.setSelection([]);
      dispatch(messageActions.setFilter('all'));
      dispatch(mailboxActions.setSelected(folder));
    },
  });
  const { shownId, targetId } = pager;
  return {
    pager,
    mailboxIds,
    isPagerMoving,
    mountedIds: useMountedPages({
      mailboxIds,
      committedId,
      shownId,
      targetId,
      isPagerMoving: isPagerMoving.get,
    }),
  };
}

export type FolderPagesModel = ReturnType<typeof useFolderPages>;
