import { isSameMessage } from '@/mail/lists/messageList';
import { messageActions } from '@/mail/lists/messageSlice';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import type { ThreadRow } from './types';

export interface ThreadSelection {
  /** At least one message of the thread is selected. */
  isSelecting: boolean;
  isSelected: boolean;
  toggle: () => void;
}

/** Whether a message of the thread is selected, and the function that changes this. */
export function useThreadSelection(row: ThreadRow): ThreadSelection {
  const dispatch = useAppDispatch();
  const isSelecting = useAppSelector(({ message }) => message.selected.length > 0);
  const isSelected = useAppSelector(({ message }) => message.selected.some((ref) => isSameMessage(ref, row)));
  const toggle = useStableCallback(() => {
    const { id, mailbox, thread = '' } = row;
    dispatch(
      isSelected
        ? messageActions.removeSelected({ id, mailbox })
        : messageActions.addSelected({ id, mailbox, thread, sourceMailbox: mailbox }),
    );
  });
  return { isSelecting, isSelected, toggle };
}
