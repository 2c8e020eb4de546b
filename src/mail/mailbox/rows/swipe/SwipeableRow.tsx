/*
 * Joins one row's gestures, its actions and its content. `useSwipeableRow` supplies the motion,
 * the sides and the open state, and from the sides and the message's state `getRowActions` builds
 * one set of actions. That set serves the buttons below the row, the context menu, the full swipe
 * and the props given to the child.
 */
import { cloneElement, type ReactElement, useMemo } from 'react';
import { useContextClick } from '@/platform/useContextClick';
import { iconMenuFields } from '@/ui/icons';
import { useContextMenu } from '@/ui/menu';
import type { RowKey } from '../emailListItem';
import { CardContent, RowCard } from './RowCard';
import { getRowActions, type SwipedRowProps, type SwipeHandlers } from './rowActions';
import type { SwipeReports } from './rowOpenState';
import { SwipeRowActions } from './SwipeRowActions';
import { useSwipeableRow } from './useSwipeableRow';
import type { SwipeGestures } from './useSwipeGestures';

interface SwipeableRowProps extends SwipeHandlers, SwipeReports {
  children: ReactElement<SwipedRowProps>;
  rowKey?: RowKey;
  isRead?: boolean;
  isStarred?: boolean;
  isSelected?: boolean;
  isTrashFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The message may only be moved to Junk. */
  isSuspicious?: boolean;
  /** Shared by all rows of the screen. */
  gestures: SwipeGestures;
}

/**
 * A row that the user drags aside, beginning near its left or right end, to reach the actions below it. A long drag
 * performs the outermost action at once.
 */
export function SwipeableRow({
  children,
  onReadUnread,
  onStar,
  onMove,
  onTrash,
  onJunk,
  onRestore,
  isRead = true,
  isStarred = false,
  isSelected = false,
  isTrashFolder = false,
  isDraftsFolder = false,
  isSuspicious = false,
  gestures,
  rowKey,
  ...reports
}: SwipeableRowProps) {
  const menu = useContextMenu();
  const { row, motion, gesture, sides, isOpen, hasActions } = useSwipeableRow({
    ...reports,
    gestures,
    rowKey,
    isTrashFolder,
    isDraftsFolder,
    isSuspicious,
    // Reads `actions`, which is assigned further down, so it must not be called during this
    // render. On the right the outermost action is performed.
    onFullSwipe: (side) => (side === 'left' ? actions.left : actions.right[0])?.perform(),
  });
  // A handler with a new identity rebuilds the actions and so draws the buttons again. Callers
  // should keep the handlers stable.
  const actions = useMemo(
    () =>
      getRowActions(
        sides,
        { isRead, isStarred },
        { onReadUnread, onStar, onMove, onTrash, onJunk, onRestore },
      ),
    [sides, isRead, isStarred, onReadUnread, onStar, onMove, onTrash, onJunk, onRestore],
  );

  /** A menu with the same actions, for the mouse and the keyboard. */
  const contextClick = useContextClick(({ x, y }) => {
    // While rows are being selected, a context click opens no menu.
    if (gestures.selectionMode.value) return;
    // The anchor has no size, so the menu is placed by the point of the click.
    menu.show({
      anchor: { x, y, width: 0, height: 0 },
      items: actions.all.map(({ name, label, menuIcon }) => ({
        id: name,
        title: name === 'move' ? 'Move to folder' : label,
        ...iconMenuFields(menuIcon),
      })),
      // Names are unique within a row, so they serve as ids. An id that matches nothing does
      // nothing.
      onSelect: (id) => actions.all.find(({ name }) => name === id)?.perform(),
    });
  });

  // These three props replace any that the child already has. `actions.all` omits the read action
  // where the left side can't be revealed.
  const content = cloneElement(children, {
    isSwipeOpen: isOpen,
    onRequestCloseSwipe: row.closeByTap,
    swipeActions: actions.all,
  });
  // The buttons come before the card, so the card covers them until it moves aside.
  return (
    <>
      {hasActions && motion && (
        <SwipeRowActions
          motion={motion}
          selectionMode={gestures.selectionMode}
          isOpen={isOpen}
          sides={sides}
          left={actions.left}
          right={actions.right}
          onClose={row.close}
          onSelectionStart={row.leaveToSelection}
        />
      )}
      <CardContent value={content}>
        <RowCard
          gesture={gesture}
          motion={motion}
          sides={sides}
          contextClick={contextClick}
          isSelected={isSelected}
        />
      </CardContent>
    </>
  );
}
