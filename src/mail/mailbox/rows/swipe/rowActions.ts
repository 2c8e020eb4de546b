import type { GlyphName, IconName } from '@/ui/icons';
import type { ThemeColors } from '@/ui/theme';
import type { RightSide, SwipeSides } from './swipeSides';

/** One thing that can be done to a row: a button under it, an action of the screen reader, an entry of its menu. */
export interface RowAction {
  name: 'read' | 'move' | 'star' | RightSide;
  label: string;
  glyph: GlyphName;
  menuIcon: IconName;
  color: keyof ThemeColors;
  perform: () => void;
}

/** What a swipe or the buttons below a row ask for. */
export interface SwipeHandlers {
  onReadUnread: () => void;
  onStar: () => void;
  onMove: () => void;
  onTrash: () => void;
  onJunk: () => void;
  onRestore: () => void;
}

interface RowActions {
  /** Those that the row uncovers. */
  all: RowAction[];
  /** Under the left end, also where the row does not uncover it. */
  left: RowAction;
  /** Under the right end, from the edge inwards. The first is the one of a full swipe. */
  right: RowAction[];
}

export function getRowActions(
  { right: side, isSingleRight, canRevealLeft }: SwipeSides,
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
