/*
 * Builds the actions that lie under a row's two ends, with labels and icons that follow the
 * message's state. The folder's main action comes from a table keyed by the right side's kind, and
 * star and move are added where there is room for more than one.
 */
import type { RowAction, SwipeableRowProps } from '../types';
import type { RightSide, SwipeSides } from './swipeSides';

/**
 * Junk and restore are optional for the row but required here, so the caller fills the gaps;
 * `SwipeableRow` passes a function that does nothing.
 */
type Handlers = Pick<SwipeableRowProps, 'onReadUnread' | 'onStar' | 'onMove' | 'onTrash'> &
  Required<Pick<SwipeableRowProps, 'onJunk' | 'onRestore'>>;

interface RowActions {
  /** Under the left end, also where the row does not uncover it. */
  left: RowAction;
  /** Under the right end, from the edge inwards. The first is the one of a full swipe. */
  right: RowAction[];
}

export function getRowActions(
  { right, isSingleRight }: Pick<SwipeSides, 'right' | 'isSingleRight'>,
  { isRead, isStarred }: { isRead: boolean; isStarred: boolean },
  handlers: Handlers,
): RowActions {
  // The name is left out because the key supplies it below. `discard` performs `onTrash` just as
  // `trash` does and differs only in its looks and label.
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
  // The main action must stay first, as a full swipe takes `right[0]`. For `junk`, the list is
  // junk, star, move, or junk alone when `isSingleRight` is set.
  return {
    left: {
      name: 'read',
      label: isRead ? 'Mark as unread' : 'Mark as read',
      glyph: isRead ? 'envelope' : 'envelope-open',
      menuIcon: 'mark-unread',
      color: 'bgMinorElement',
      perform: handlers.onReadUnread,
    },
    right: [{ name: right, ...primary[right] }, ...(isSingleRight ? [] : [star, move])],
  };
}
