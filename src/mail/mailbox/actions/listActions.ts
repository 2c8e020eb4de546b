/*
 * Turns gestures on a single list row into message changes and joins them with the toolbar's
 * actions in one object. A row action looks its row up by key and ends quietly when the row, or a
 * folder it can't do without, is missing. Otherwise the item goes to the shared `changes`, which
 * also serves the selection. Where the user has to choose the target, the row becomes the
 * selection and the folder sheet opens, because `moveSelection` takes its rows from there.
 */
import { analytics } from '@/analytics';
import { findMailboxByType, isMailboxType } from '@/mail/folders/folderModel';
import type { RowKey } from '../rows/emailListItem';
import { createRowChanges, type RowChanges } from './rowChanges';
import { createSelectionActions } from './selection';
import type { ActionContext } from './types';

/** The actions on a single row: by swipe, button or menu, and by opening it. */
function createRowActions(context: ActionContext, changes: RowChanges) {
  const { screen, getHaptics, getState, openFolderSheet } = context;
  const findFolder = (type: 'inbox' | 'junk' | 'trash') => findMailboxByType(getState().mailbox.data, type);

  const askForFolder = (key: RowKey) => {
    // Replaces whatever was selected, so that no other row moves along with this one.
    screen.setSelection([key]);
    openFolderSheet();
  };

  return {
    star(key: RowKey) {
      const item = screen.getItem(key);
      // During a drag the press is dropped, unless rows are selected: then the star reacts even
      // while taps are guarded.
      if (!item || (screen.isTapGuarded() && screen.getSelection().length === 0)) return;
      getHaptics().triggerLight();
      changes.toggleStars([item]);
    },
    toggleRead(key: RowKey) {
      const item = screen.getItem(key);
      if (!item) return;
      getHaptics().triggerLight();
      changes.toggleRead([item]);
    },
    markRead(key: RowKey) {
      const item = screen.getItem(key);
      // Leaves before the log entry, so opening a message that is already read is not counted as a
      // read.
      if (!item || !changes.isUnread(item)) return;
      analytics.logEmailRead({ messageId: item.id, source: 'list' });
      changes.markOpened(item);
    },
    move(key: RowKey) {
      if (screen.getItem(key)) askForFolder(key);
    },
    trash(key: RowKey) {
      const item = screen.getItem(key);
      const folder = getState().mailbox.selected;
      if (!item || !folder) return;
      getHaptics().triggerMedium();
      analytics.logEmailDelete({ messageId: item.id, source: 'swipe' });
      const trash = findFolder('trash');
      // Drafts come first: they are discarded for good even when a trash folder exists. Elsewhere,
      // a mailbox without a trash folder lets the user pick the target.
      if (isMailboxType(folder, 'drafts')) void changes.discardDrafts([item]);
      else if (trash) changes.move([item], trash, { sends: 'first', countsArrivals: true });
      else askForFolder(key);
    },
    junk(key: RowKey) {
      const item = screen.getItem(key);
      const junk = findFolder('junk');
      if (!item || !junk) return;
      getHaptics().triggerMedium();
      analytics.logEmailJunk({ messageId: item.id, source: 'swipe' });
      changes.move([item], junk, { sends: 'first', countsArrivals: false });
    },
    restore(key: RowKey) {
      const item = screen.getItem(key);
      const inbox = findFolder('inbox');
      if (!item || !inbox) return;
      getHaptics().triggerMedium();
      changes.move([item], inbox, { sends: 'first', countsArrivals: false });
    },
  };
}

/** All actions of the list's rows and of the selection toolbar. They ignore rows that are no longer in the list. */
export function createListActions(context: ActionContext) {
  const changes = createRowChanges(context);
  return { ...createRowActions(context, changes), ...createSelectionActions(context, changes) };
}

export type ListActions = ReturnType<typeof createListActions>;
