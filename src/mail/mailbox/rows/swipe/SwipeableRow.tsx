import { cloneElement, type ReactElement, useMemo } from 'react';
import { useContextClick } from '@/platform/useContextClick';
import { iconMenuFields } from '@/ui/icons';
import { useContextMenu } from '@/ui/menu';
import type { RowKey } from '../emailListItem';
import { CardContent, RowCard } from './RowCard';
import { getRowActions, type SwipeHandlers } from './rowActions';
import type { SwipeReports } from './rowSwipe';
import { SwipeRowActions } from './SwipeRowActions';
import { useRowSwipe } from './useRowSwipe';
import type { SwipeGestures } from './useSwipeGestures';

interface SwipeableRowProps extends SwipeHandlers, SwipeReports {
  children: ReactElement;
  rowKey?: RowKey;
  isRead?: boolean;
  isStarred?: boolean;
  isSelected?: boolean;
  isTrashFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The message may only be moved to Junk. */
  isSuspicious?: boolean;
  /** What the rows of the screen are dragged with. */
  gestures: SwipeGestures;
}

/**
 * Lays a row on a card that can be dragged aside from its ends, over the actions that lie below. A long drag performs
 * the action at its end at once.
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
  const { row, motion, gesture, sides, isOpen, hasActions } = useRowSwipe({
    ...reports,
    ...{ gestures, rowKey, isTrashFolder, isDraftsFolder, isSuspicious },
    onFullSwipe: (side) => (side === 'left' ? actions.left : actions.right[0])?.perform(),
  });
  const actions = useMemo(
    () =>
      getRowActions(
        sides,
        { isRead, isStarred },
        { onReadUnread, onStar, onMove, onTrash, onJunk, onRestore },
      ),
    [sides, isRead, isStarred, onReadUnread, onStar, onMove, onTrash, onJunk, onRestore],
  );

  /** Everything under the row, for those who point or type. */
  const contextClick = useContextClick(({ x, y }) => {
    if (gestures.selectionMode.value) return;
    menu.show({
      anchor: { x, y, width: 0, height: 0 },
      items: actions.all.map(({ name, label, menuIcon }) => ({
        id: name,
        title: name === 'move' ? 'Move to folder' : label,
        ...iconMenuFields(menuIcon),
      })),
      onSelect: (id) => actions.all.find(({ name }) => name === id)?.perform(),
    });
  });

  const content = cloneElement(children, {
    isSwipeOpen: isOpen,
    onRequestCloseSwipe: row.closeByTap,
    swipeActions: actions.all,
  } as object);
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
