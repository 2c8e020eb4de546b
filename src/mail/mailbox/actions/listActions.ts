import { analytics } from '@/analytics';
import type { FolderType } from '@/mail/folders/types';
import { findMailboxByType, isMailboxType, resolveMailboxType } from '../../folders/folderModel';
import { getRowKey } from '../list/emailItems';
import type { EmailListItem } from '../rows/emailListItem';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import type { ListActions, RowKey } from '../types';
import { type ActionContext, captureOrigin } from './actionContext';
import { deleteForever, discardDrafts } from './deleteRows';
import { createReadToggles, createStarToggles } from './flagToggles';
import { type MoveWish, moveRows } from './moveRows';
import { type SelectionChange, toggleAll, toggleInSelection } from './selection';

const SELECTION_LIMIT = `Selection limit reached: maximum ${MAX_SELECTION_COUNT} emails.`;

/** Everything that the rows of the list and the selection's toolbar can do. */
export function createListActions(context: ActionContext): ListActions {
  const { screen, getHaptics, getState } = context;
  const listeners = new Set<() => void>();
  const reportFlags = () => {
    for (const listener of listeners) listener();
  };
  const stars = createStarToggles(context, reportFlags);
  const readMarks = createReadToggles(context, reportFlags);

  const findFolder = (type: FolderType) => findMailboxByType(getState().mailbox.data, type);
  const getSelectedItems = () => screen.getSelection().flatMap((key) => screen.getItem(key) ?? []);
  const isSelecting = () => screen.getSelection().length > 0;

  const changeSelection = ({ selection, isOverLimit }: SelectionChange) => {
    if (isOverLimit) {
      getHaptics().triggerError();
      context.showSelectionLimit(SELECTION_LIMIT);
    }
    screen.setSelection(selection);
  };
  const toggleSelection = (key: RowKey) => changeSelection(toggleInSelection(screen.getSelection(), key));

  const askForFolder = (key: RowKey) => {
    screen.setSelection([key]);
    context.openFolderSheet();
  };
  const move = (
    rows: readonly EmailListItem[],
    wish: Pick<MoveWish, 'destination' | 'countsArrivals' | 'isQuick'>,
  ) => {
    const origin = captureOrigin(context);
    if (origin && rows.length > 0) void moveRows(context, { ...wish, origin, rows });
  };

  const moveSelection = (mailboxId: string) => {
    const items = getSelectedItems();
    screen.setSelection([]);
    context.closeFolderSheet();
    if (items.length === 0) return;
    const destination = getState().mailbox.data.find(({ id }) => id === mailboxId) ?? {
      id: mailboxId,
      name: 'folder',
      path: '',
      total: 0,
      unseen: 0,
    };
    analytics.logEmailMove({
      messageCount: items.length,
      targetMailboxType: resolveMailboxType(destination),
      source: 'selection_toolbar',
    });
    move(items, { destination, countsArrivals: true, isQuick: false });
  };

  return {
    star(key) {
      const item = screen.getItem(key);
      if (!item || (screen.isTapGuarded() && !isSelecting())) return;
      getHaptics().triggerLight();
      stars.set([item], !stars.getShown(item));
    },
    toggleRead(key) {
      const item = screen.getItem(key);
      if (!item) return;
      getHaptics().triggerLight();
      readMarks.set([item], !readMarks.getShown(item));
    },
    markRead(key) {
      const item = screen.getItem(key);
      if (!item || readMarks.getShown(item)) return;
      analytics.logEmailRead({ messageId: item.id, source: 'list' });
      readMarks.set([item], true);
    },

    move(key) {
      if (screen.getItem(key)) askForFolder(key);
    },
    trash(key) {
      const item = screen.getItem(key);
      const origin = captureOrigin(context);
      if (!item || !origin) return;
      getHaptics().triggerMedium();
      analytics.logEmailDelete({ messageId: item.id, source: 'swipe' });
      const trash = findFolder('trash');
      if (isMailboxType(origin.folder, 'drafts')) void discardDrafts(context, origin, [item]);
      else if (trash) move([item], { destination: trash, countsArrivals: true, isQuick: true });
      else askForFolder(key);
    },
    junk(key) {
      const item = screen.getItem(key);
      const junk = findFolder('junk');
      if (!item || !junk) return;
      getHaptics().triggerMedium();
      analytics.logEmailJunk({ messageId: item.id, source: 'swipe' });
      move([item], { destination: junk, countsArrivals: false, isQuick: true });
    },
    restore(key) {
      const item = screen.getItem(key);
      const inbox = findFolder('inbox');
      if (!item || !inbox) return;
      getHaptics().triggerMedium();
      move([item], { destination: inbox, countsArrivals: false, isQuick: true });
    },

    toggleSelection,
    pressAvatar(key) {
      if (!screen.isTapGuarded() || isSelecting()) toggleSelection(key);
    },
    selectAll() {
      changeSelection(toggleAll(screen.getSelection(), screen.getItems().map(getRowKey)));
    },

    readSelection() {
      const items = getSelectedItems();
      if (items.length === 0) return;
      getHaptics().triggerLight();
      readMarks.set(items, !items.every(readMarks.getShown));
    },
    starSelection() {
      const items = getSelectedItems();
      if (items.length === 0) return;
      getHaptics().triggerLight();
      stars.set(items, !items.some(stars.getShown));
    },
    openMoveToFolder() {
      if (isSelecting() && captureOrigin(context)) context.openFolderSheet();
    },
    moveSelection,
    trashSelection() {
      const items = getSelectedItems();
      const origin = captureOrigin(context);
      if (!origin || items.length === 0) return;
      for (const { id } of items) {
        analytics.logEmailDelete({ messageId: id, source: 'selection_toolbar' });
      }
      const isDrafts = isMailboxType(origin.folder, 'drafts');
      if (isDrafts || isMailboxType(origin.folder, 'trash')) {
        void (isDrafts ? discardDrafts : deleteForever)(context, origin, items);
        screen.setSelection([]);
        return;
      }
      const trash = findFolder('trash');
      if (trash) moveSelection(trash.id);
      else context.openFolderSheet();
    },

    getShownFlags: (item) => ({
      isRead: readMarks.getShown(item),
      isStarred: stars.getShown(item),
    }),
    listenToFlags(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
