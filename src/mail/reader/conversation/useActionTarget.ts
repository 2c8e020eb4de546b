import { useMemo, useState } from 'react';
import { isSameMessage } from '@/mail/lists/messageList';
import type { FullMessage, MessageRow } from '@/mail/records';
import { useStableCallback } from '@/ui/hooks';
import type { Conversation } from './useConversation';

/** The message that an action applies to. */
export interface ActionTarget {
  message: MessageRow;
  /** The message with its body; undefined until it is loaded. */
  full: FullMessage | undefined;
  /** True for the message that the screen was opened for, false for the others of its thread. */
  isOpenMessage: boolean;
}

interface Unfolded {
  row: Pick<MessageRow, 'id' | 'mailbox'>;
  full: FullMessage | undefined;
}

/**
 * The message that header and tab bar act on: the one of the thread that was unfolded last, else the open one. An
 * unfolded message that leaves the thread is no longer the target.
 */
export function useActionTarget(
  /** The open message, or its row in a list while it is being loaded. */
  known: MessageRow | undefined,
  message: FullMessage | undefined,
  { previous, next }: Conversation,
) {
  const [unfolded, setUnfolded] = useState<Unfolded | null>(null);
  const row = useMemo(
    () => unfolded && [...previous, ...next].find((other) => isSameMessage(other, unfolded.row)),
    [previous, next, unfolded],
  );
  // If the message comes back into the thread, it is folded.
  if (unfolded && !row) setUnfolded(null);
  const target = useMemo<ActionTarget | null>(() => {
    if (row) return { message: row, full: unfolded?.full, isOpenMessage: false };
    return known ? { message: known, full: message, isOpenMessage: true } : null;
  }, [known, message, row, unfolded]);

  return {
    target,
    unfold: useStableCallback((row: MessageRow, full: FullMessage | undefined) => setUnfolded({ row, full })),
    /** Adds the decrypted content, which may be known only after unfolding. */
    update: useStableCallback((row: MessageRow, full: FullMessage | undefined) =>
      setUnfolded((current) => (current && isSameMessage(current.row, row) ? { row, full } : current)),
    ),
    fold: useStableCallback((row: MessageRow) =>
      setUnfolded((current) => (current && isSameMessage(current.row, row) ? null : current)),
    ),
  };
}
