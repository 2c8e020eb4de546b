import { memo, useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import type { FolderType } from '@/mail/folders/types';
import type { EmailListItem } from '../rows/emailListItem';
import { MailRowItem } from '../rows/MailRowItem';
import { SwipeableRow } from '../rows/swipe/SwipeableRow';
import type { ListActions, MessageOpening, RowHandlers, RowKey, SwipeableRowProps } from '../types';
import { getRowKey } from './emailItems';

/** What all rows of the screen have in common: one object for the life of the screen. */
export interface RowSurroundings
  extends Required<Pick<SwipeableRowProps, 'onSwipeGestureActiveChange' | 'onSwipeOpenChange'>> {
  actions: ListActions;
  opening: Pick<MessageOpening, 'press' | 'pressIn'>;
  /** Whether any row is selected, for gestures. */
  selectionMode: SharedValue<boolean>;
}

interface EmailRowProps {
  item: EmailListItem;
  folderType: FolderType;
  isSelected: boolean;
  surroundings: RowSurroundings;
}

const bindHandlers = (key: RowKey, { actions, opening }: RowSurroundings): RowHandlers => ({
  onPress: () => opening.press(key),
  onPressIn: () => opening.pressIn(key),
  onStar: () => actions.star(key),
  onAvatar: () => actions.pressAvatar(key),
  onReadUnread: () => actions.toggleRead(key),
  onMove: () => actions.move(key),
  onTrash: () => actions.trash(key),
  onJunk: () => actions.junk(key),
  onRestore: () => actions.restore(key),
});

/** One message of a folder: its content on a card that can be dragged aside. Drawn again only when it looks different. */
export const EmailRow = memo(function EmailRow(props: EmailRowProps) {
  const { item, folderType, isSelected, surroundings } = props;
  const { isRead, isStarred } = item;
  const rowKey = getRowKey(item);
  const handlers = useMemo(() => bindHandlers(rowKey, surroundings), [rowKey, surroundings]);
  const isDraftsFolder = folderType === 'drafts';
  const isTrashFolder = folderType === 'trash';
  return (
    <SwipeableRow
      rowKey={rowKey}
      selectionMode={surroundings.selectionMode}
      onSwipeGestureActiveChange={surroundings.onSwipeGestureActiveChange}
      onSwipeOpenChange={surroundings.onSwipeOpenChange}
      onReadUnread={handlers.onReadUnread}
      onStar={handlers.onStar}
      onMove={handlers.onMove}
      onTrash={handlers.onTrash}
      onJunk={handlers.onJunk}
      onRestore={handlers.onRestore}
      isRead={isRead}
      isStarred={isStarred}
      isTrashFolder={isTrashFolder}
      isDraftsFolder={isDraftsFolder}
      isSuspicious={item.isSuspicious && !isTrashFolder && folderType !== 'junk'}
    >
      <MailRowItem
        {...item}
        isEncrypted={item.encrypted}
        isSelected={isSelected}
        isSentFolder={folderType === 'sent'}
        isDraftsFolder={isDraftsFolder}
        onPressIn={handlers.onPressIn}
        onPress={handlers.onPress}
        onStarPress={handlers.onStar}
        onAvatarPress={handlers.onAvatar}
      />
    </SwipeableRow>
  );
});
