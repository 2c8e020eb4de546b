import { useMemo, useState } from 'react';
import type { FullMessage, MessageRow } from '@/mail/records';
import { useStableCallback } from '@/ui/hooks';
import { isSameMessage } from '../../lists/messageList';
import type { Conversation } from './useConversation';

/** The message that an action is about. */
export interface ActionTarget {
  message: MessageRow;
  /** With its body, once that was read. */
  full: FullMessage | undefined;
  /** The screen was opened for it; otherwise it is another one of the thread. */
  isOpenMessage: boolean;
}

interface Unfolded {
  row: Pick<MessageRow, 'id' | 'mailbox'>;
  full: FullMessage | undefined;
}

/**
 * What header and tab bar act on: the open message, or the one of its thread that was unfolded last. One that has gone to
 * another folder or for good is no target any more.
 */
export function useActionTarget(
  /** As much of the open message as is known. */
  known: MessageRow | undefined,
  message: FullMessage | undefined,
  { previous, next }: Conversation,
) {
  const [unfolded, setUnfolded] = useState<Unfolded | null>(null);
  const row = useMemo(
    () => unfolded && [...previous, ...next].find((other) => isSameMessage(other, unfolded.row)),
    [previous, next, unfolded],
  );
  // When it comes back, it is folded.
  if (unfolded && !row) setUnfolded(null);
  const target = useMemo<ActionTarget | null>(() => {
    if (row) return { message: row, full: unfolded?.full, isOpenMessage: false };
    return known ? { message: known, full: message, isOpenMessage: true } : null;
  }, [known, message, row, unfolded]);

  return {
    target,
    unfold: useStableCallback((row: MessageRow, full: FullMessage | undefined) => setUnfolded({ row, full })),
    /** What was sealed in it may be known only later. */
    update: useStableCallback((row: MessageRow, full: FullMessage | undefined) =>
      setUnfolded((current) => (current && isSameMessage(current.row, row) ? { row, full } : current)),
    ),
    fold: useStableCallback((row: MessageRow) =>
      setUnfolded((current) => (current && isSameMessage(current.row, row) ? null : current)),
    ),
  };
}
