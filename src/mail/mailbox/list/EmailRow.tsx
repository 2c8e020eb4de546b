import { createContext, memo, use, useInsertionEffect, useMemo, useRef } from 'react';
import type { FolderType } from '@/mail/folders/types';
import type { ListActions } from '../actions/listActions';
import type { MessageOpening } from '../opening/useMessageOpening';
import { type EmailListItem, getRowKey, type RowKey } from '../rows/emailListItem';
import { MailRowItem } from '../rows/MailRowItem';
import type { SwipeReports } from '../rows/swipe/rowOpenState';
import { SwipeableRow } from '../rows/swipe/SwipeableRow';
import type { SwipeGestures } from '../rows/swipe/useSwipeGestures';

/** What all rows of the screen share. It stays the same object for the life of the screen. */
export interface ListSurroundings extends SwipeReports {
  actions: ListActions;
  opening: Pick<MessageOpening, 'press' | 'pressIn'>;
  swipeGestures: SwipeGestures;
  /** The scroll position of each list, for when it is drawn again. */
  scrollOffsets: Map<string, number>;
}

const Surroundings = createContext<ListSurroundings | null>(null);

export const ListSurroundingsProvider = Surroundings.Provider;

export function useSurroundings(): ListSurroundings {
  const surroundings = use(Surroundings);
  if (!surroundings) throw new Error('A mail list must be inside its screen');
  return surroundings;
}

interface EmailRowProps {
  item: EmailListItem;
  /** The verification code that the row offers for copying. */
  code?: string;
  folderType: FolderType;
  isSelected: boolean;
}

/** Ties the actions to one message. A menu may stay open while the row's view is reused for another message. */
const bindActions = (key: RowKey, { actions }: ListSurroundings) => ({
  onReadUnread: () => actions.toggleRead(key),
  onStar: () => actions.star(key),
  onMove: () => actions.move(key),
  onTrash: () => actions.trash(key),
  onJunk: () => actions.junk(key),
  onRestore: () => actions.restore(key),
});

/** The press handlers of one message. They stay the same functions, so that unchanged buttons aren't drawn again. */
function usePresses(key: RowKey, { actions, opening }: ListSurroundings) {
  const shown = useRef(key);
  useInsertionEffect(() => {
    shown.current = key;
  });
  return useMemo(
    () => ({
      onPressIn: () => opening.pressIn(shown.current),
      onPress: () => opening.press(shown.current),
      onStarPress: () => actions.star(shown.current),
      onAvatarPress: () => actions.pressAvatar(shown.current),
    }),
    [actions, opening],
  );
}

/** One message of a folder, on a card that can be dragged aside. */
export const EmailRow = memo(function EmailRow({ item, code, folderType, isSelected }: EmailRowProps) {
  const surroundings = useSurroundings();
  const rowKey = getRowKey(item);
  const actions = useMemo(() => bindActions(rowKey, surroundings), [rowKey, surroundings]);
  const presses = usePresses(rowKey, surroundings);
  const isDraftsFolder = folderType === 'drafts';
  const isTrashFolder = folderType === 'trash';
  return (
    <SwipeableRow
      {...actions}
      rowKey={rowKey}
      gestures={surroundings.swipeGestures}
      onSwipeGestureActiveChange={surroundings.onSwipeGestureActiveChange}
      onSwipeOpenChange={surroundings.onSwipeOpenChange}
      isRead={item.isRead}
      isStarred={item.isStarred}
      isSelected={isSelected}
      isTrashFolder={isTrashFolder}
      isDraftsFolder={isDraftsFolder}
      isSuspicious={item.isSuspicious && !isTrashFolder && folderType !== 'junk'}
    >
      <MailRowItem
        {...item}
        {...presses}
        code={code}
        isEncrypted={item.encrypted}
        isSelected={isSelected}
        isSentFolder={folderType === 'sent'}
        isDraftsFolder={isDraftsFolder}
      />
    </SwipeableRow>
  );
});
