import type { GlyphName, IconName } from '@/ui/icons';
import type { ThemeColors } from '@/ui/theme';
import type { RightSide, RowSides } from './rowSides';

/**
 * One action on a row. It appears as a button below the row, in the row's menu, and as an action of the screen reader.
 */
export interface RowAction {
  name: 'read' | 'move' | 'star' | RightSide;
  label: string;
  glyph: GlyphName;
  menuIcon: IconName;
  color: keyof ThemeColors;
  perform: () => void;
}

/** What `SwipeableRow` passes to the row in it. */
export interface SwipedRowProps {
  isSwipeOpen?: boolean;
  onRequestCloseSwipe?: () => void;
  /** The actions below the row, for screen readers. */
  swipeActions?: readonly RowAction[];
}

/** The handlers that the actions call. */
export interface SwipeHandlers {
  onReadUnread: () => void;
  onStar: () => void;
  onMove: () => void;
  onTrash: () => void;
  onJunk: () => void;
  onRestore: () => void;
}

interface RowActions {
  /** All actions that a swipe can reach. */
  all: RowAction[];
  /** The action below the left end. It is set even where the row can't be dragged to the right. */
  left: RowAction;
  /** The actions below the right end, ordered from the edge inwards. A full swipe performs the first. */
  right: RowAction[];
}

export function getRowActions(
  { right: side, isSingleRight, canRevealLeft }: RowSides,
  { isRead, isStarred }: { isRead: boolean; isStarred: boolean },
  handlers: SwipeHandlers,
): RowActions {
  const primary: Record<RightSide, Omit<RowAction, 'name'>> = {
    trash: {
      label: 'Move message to trash',
      glyph: 'bin',
      menuIcon: 'trash',
      color: 'staticRed',
      perform: handlers.onTrash,
    },
    restore: {
      label: 'Move message to inbox',
      glyph: 'inbox',
      menuIcon: 'folder-inbox',
      color: 'staticGreen',
      perform: handlers.onRestore,
    },
    junk: {
      label: 'Move to junk',
      glyph: 'eraser',
      menuIcon: 'junk',
      color: 'staticRed',
      perform: handlers.onJunk,
    },
    discard: {
      label: 'Discard draft',
      glyph: 'eraser',
      menuIcon: 'trash',
      color: 'staticRed',
      perform: handlers.onTrash,
    },
  };
  const star: RowAction = {
    name: 'star',
    label: isStarred ? 'Remove message from starred' : 'Mark message as starred',
    glyph: isStarred ? 'star-filled' : 'star',
    menuIcon: isStarred ? 'remove-star' : 'star',
    color: 'iconStar',
    perform: handlers.onStar,
  };
  const move: RowAction = {
    name: 'move',
    label: 'More options',
    glyph: 'folder',
    menuIcon: 'move-to',
    color: 'staticViolet',
    perform: handlers.onMove,
  };
  const left: RowAction = {
    name: 'read',
    label: isRead ? 'Mark as unread' : 'Mark as read',
    glyph: isRead ? 'envelope' : 'envelope-open',
    menuIcon: 'mark-unread',
    color: 'bgMinorElement',
    perform: handlers.onReadUnread,
  };
  const right = [{ name: side, ...primary[side] }, ...(isSingleRight ? [] : [star, move])];
  return { left, right, all: canRevealLeft ? [left, ...right] : right };
}
