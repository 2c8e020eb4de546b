import type { FullMessage, MessageAttachment, MessageRow } from '@/mail/records';
import type { MenuAnchor } from '@/ui/menu';

/** A message of the open thread, marked as such for the actions. */
export type ThreadRow = MessageRow & { isThread: true };

/** Called by a message of the thread. Each call concerns the given row only. */
export interface ThreadRowHandlers {
  onReply: (row: ThreadRow, message: FullMessage | undefined) => void;
  onMessageMenuPress: (row: ThreadRow, message: FullMessage | undefined, anchor?: MenuAnchor) => void;
  onStarPress: (row: ThreadRow) => void;
  /** The user is pressing the row and may open it, so it can be loaded ahead. */
  onPressIn: (row: ThreadRow) => void;
  /** The message was unfolded: header and tab bar act on it from now on. */
  onThreadUnfold: (row: ThreadRow, message: FullMessage) => void;
  /** The message's content is on screen. */
  onThreadContentReady: (row: ThreadRow, message: FullMessage | undefined) => void;
  onThreadCollapse: (row: ThreadRow) => void;
  onOpenAttachment: (message: FullMessage, attachment: MessageAttachment) => void;
}
