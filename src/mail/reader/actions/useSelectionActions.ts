/*
 * Runs the tab bar's actions on several messages at once. The selection lives in the store; an
 * action triggers its haptics, turns the selection into rows with `take`, which also empties it,
 * and hands the rows to a mail change that reports its own failure. Since `take` works only once
 * per selection, each path calls it once, and only when the action is certain to go ahead.
 */
import { useEffect, useMemo } from 'react';
import { useStore } from 'react-redux';
import { TOO_LATE } from '@/mail/changes/undoOffers';
import { useMailChanges } from '@/mail/changes/useMailChanges';
import { findMailboxByType } from '@/mail/folders/folderModel';
import type { FolderType } from '@/mail/folders/types';
import { isSameMessage } from '@/mail/lists/messageList';
import { messageActions } from '@/mail/lists/messageSlice';
import type { MessageRow } from '@/mail/records';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { onInterruption } from '@/ui/layers';
import type { Conversation } from '../conversation/useConversation';

export type SelectionActions = ReturnType<typeof useSelectionActions>;

/** The tab bar's actions on the selected messages of the thread. */
export function useSelectionActions({ previous, next }: Conversation) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const haptics = useHaptics();
  const mail = useMailChanges();
  const selected = useAppSelector(({ message }) => message.selected);
  const trashId = useAppSelector(({ mailbox }) => findMailboxByType(mailbox.data, 'trash')?.id);
  // `every` is true for an empty list, so without this check an empty selection would count as
  // lying in Trash.
  const isSelecting = selected.length > 0;
  /** All selected messages lie in Trash, so the bin deletes them forever. */
  const isInTrash = isSelecting && selected.every(({ mailbox }) => mailbox === trashId);

  /** Clears the selection when the screen closes or is interrupted. */
  useEffect(() => {
    const forget = () => {
      // The length check spares the store an update, with a new empty array, when nothing is
      // selected.
      if (getState().message.selected.length > 0) dispatch(messageActions.setSelected([]));
    };
    const stopListening = onInterruption(forget);
    return () => {
      stopListening();
      forget();
    };
  }, [dispatch, getState]);

  /** Returns the selected rows and clears the selection. */
  const take = (): MessageRow[] => {
    // The selection holds references, while the changes need whole rows. A reference that matches
    // no row of the thread is dropped, and the rows come in thread order, not in the order of
    // selection.
    const rows = [...previous, ...next].filter((row) => selected.some((ref) => isSameMessage(ref, row)));
    dispatch(messageActions.setSelected([]));
    return rows;
  };
  const moveTo = async (type: FolderType, failure: string) => {
    const to = findMailboxByType(getState().mailbox.data, type);
    // Checked before `take`, so the selection survives if there is no such folder.
    if (!to) return;
    const change = mail.move(take(), { to, isAlone: true });
    await mail.tellFailure(change.send(), () => (change.isLate() ? TOO_LATE : failure));
  };

  const markUnread = useStableCallback(async () => {
    haptics.triggerLight();
    await mail.tellFailure(mail.setSeen(take(), false), () => 'Failed to mark as unread');
  });
  const star = useStableCallback(async () => {
    haptics.triggerLight();
    await mail.tellFailure(mail.setFlagged(take(), true), () => 'Failed to star messages');
  });
  const junk = useStableCallback(() => {
    haptics.triggerLight();
    return moveTo('junk', 'Failed to move to junk');
  });
  const trash = useStableCallback(async () => {
    haptics.triggerMedium();
    if (!isInTrash) return moveTo('trash', 'Failed to move to trash');
    // `selected` is still the array of the last render, so the title below counts correctly
    // although `take` has just emptied the selection in the store.
    mail.sendWithUndo(mail.deleteForever(take(), { isAlone: true }), {
      title: selected.length > 1 ? 'Messages deleted' : 'Message deleted',
      failure: 'Failed to delete message',
      sends: 'last',
      showTimer: true,
    });
  });
  return useMemo(
    () => ({ isSelecting, isInTrash, markUnread, star, junk, trash }),
    [isSelecting, isInTrash, markUnread, star, junk, trash],
  );
}
