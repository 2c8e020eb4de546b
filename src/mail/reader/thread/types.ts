import type { FullMessage, MessageAttachment, MessageRow } from '@/mail/records';
import type { MenuAnchor } from '@/ui/menu';

/** A message of the open thread, as the actions on one message get it. */
export type ThreadRow = MessageRow & { isThread: true };

/** What a message of the thread asks of the screen. All of it concerns the row that is handed over, no other message. */
export interface ThreadRowHandlers {
  onReply: (row: ThreadRow, message: FullMessage | undefined) => void;
  onMessageMenuPress: (row: ThreadRow, message: FullMessage | undefined, anchor?: MenuAnchor) => void;
  onStarPress: (row: ThreadRow) => void;
  /** A finger is down: the row may be opened next. */
  onPressIn: (row: ThreadRow) => void;
  /** Header and tab bar of the screen mean this message from now on. */
  onThreadUnfold: (row: ThreadRow, message: FullMessage) => void;
  /** Its content is on screen. */
  onThreadContentReady: (row: ThreadRow, message: FullMessage | undefined) => void;
  onThreadCollapse: (row: ThreadRow) => void;
  onOpenAttachment: (message: FullMessage, attachment: MessageAttachment) => void;
}
