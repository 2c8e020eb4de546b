import { useMemo } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { mailboxActions } from '../../folders/mailboxSlice';
import { selectAllMailQuery } from '../../lists/messageListSelectors';
import { messageActions } from '../../lists/messageSlice';
import type { GestureGuard } from '../pager/gestureGuard';
import { useFolderPager } from '../pager/useFolderPager';
import { useMountedPages } from '../pager/useMountedPages';
import { usePreviews, type usePreviewTick } from '../pager/usePreviews';
import type { ListOnScreen } from '../types';

/** Ties the tab bar of the header to the pager below it. */
export const TAB_BAR_LINK = 'main-header-tabs';

interface FolderPagesOptions {
  folders: readonly MailboxRecord[];
  committedId: string | undefined;
  liveSignature: string;
  previewTick: ReturnType<typeof usePreviewTick>;
  guard: GestureGuard;
  screen: ListOnScreen;
}

/** The pager with all that its pages show, and the one way from a page to the committed folder. */
export function useFolderPages(options: FolderPagesOptions) {
  const { folders, committedId, previewTick, guard, screen } = options;
  const dispatch = useAppDispatch();
  const query = useAppSelector(selectAllMailQuery);

  const idsText = folders.map(({ id }) => id).join();
  const mailboxIds = useMemo(() => (idsText ? idsText.split(',') : []), [idsText]);

  const pager = useFolderPager({
    folders,
    committedId,
    guard,
    onMovingChange: previewTick.setHeld,
    onCommit: (mailboxId) => {
      const folder = folders.find(({ id }) => id === mailboxId);
      if (!folder) return;
      screen.setSelection([]);
      dispatch(messageActions.setFilter('all'));
      dispatch(mailboxActions.setSelected(folder));
    },
  });
  const { shownId, targetId, isMoving } = pager;
  return {
    pager,
    mailboxIds,
    previews: usePreviews({
      mailboxIds,
      query,
      tick: previewTick.tick,
      liveSignature: options.liveSignature,
    }),
    mountedIds: useMountedPages({ mailboxIds, committedId, shownId, targetId, isPagerMoving: isMoving }),
  };
}

export type FolderPagesModel = ReturnType<typeof useFolderPages>;
