/*
 * Keeps the set of selected rows within its limit and runs the toolbar's actions on it. The
 * selection itself lives on the screen object as row keys; two pure functions work out the next
 * one, and `changeSelection` stores it and tells the user when the limit was hit. An action first
 * resolves the keys to the items still listed, then passes those to `changes`. Moving and
 * discarding also end the selection, while starring and marking as read leave it in place.
 */
import { analytics } from '@/analytics';
import { findMailboxByType, isMailboxType, resolveMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { getRowKey, type RowKey } from '../rows/emailListItem';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import type { RowChanges } from './rowChanges';
import type { ActionContext } from './types';

const SELECTION_LIMIT = `Selection limit reached: maximum ${MAX_SELECTION_COUNT} emails.`;

interface SelectionChange {
  selection: RowKey[];
  /** The user asked for more rows than can be selected at once. */
  isOverLimit: boolean;
}

function toggleInSelection(selection: readonly RowKey[], key: RowKey): SelectionChange {
  // Removal is tried before the limit is checked, so a full selection can still be reduced.
  if (selection.includes(key)) {
    return { selection: selection.filter((other) => other !== key), isOverLimit: false };
  }
  // One row below the limit, the key still gets in. At the limit, the selection comes back
  // unchanged and flagged.
  const isOverLimit = selection.length >= MAX_SELECTION_COUNT;
  return { selection: isOverLimit ? [...selection] : [...selection, key], isOverLimit };
}

/** Selects the first rows of the list, or none when that many are selected already. */
function toggleAll(selection: readonly RowKey[], listed: readonly RowKey[]): SelectionChange {
  const first = listed.slice(0, MAX_SELECTION_COUNT);
  // Only the counts are compared. With 3 rows listed, a limit above that and 2 selected, all 3
  // become selected; the next call finds 3 equal to 3 and clears them. An empty list gives an
  // empty selection without a warning.
  if (selection.length === first.length) return { selection: [], isOverLimit: false };
  return { selection: first, isOverLimit: listed.length > MAX_SELECTION_COUNT };
}

/** Selects rows, and runs the toolbar's actions on the selected ones. */
export function createSelectionActions(context: ActionContext, changes: RowChanges) {
  const { screen, getHaptics, getState } = context;
  const isSelecting = () => screen.getSelection().length > 0;
  // Keys whose row has left the list yield an empty array and drop out, so the result can be
  // shorter than the selection, or empty while `isSelecting` still says true.
  const getSelectedItems = () => screen.getSelection().flatMap((key) => screen.getItem(key) ?? []);

  const changeSelection = ({ selection, isOverLimit }: SelectionChange) => {
    if (isOverLimit) {
      getHaptics().triggerError();
      context.showSelectionLimit(SELECTION_LIMIT);
    }
    screen.setSelection(selection);
  };
  const toggleSelection = (key: RowKey) => changeSelection(toggleInSelection(screen.getSelection(), key));

  /**
   * Another device may have deleted the folder while the sheet was open. The request is sent all the same, and the
   * service refuses it.
   */
  const getDestination = (id: string): MailboxRecord => {
    const unknown = { id, name: 'folder', path: '', total: 0, unseen: 0 };
    return getState().mailbox.data.find((folder) => folder.id === id) ?? unknown;
  };
  const moveSelection = (mailboxId: string) => {
    // The items must be read before the selection is cleared on the next line, or there would be
    // nothing left to move. The sheet closes even when none of the rows remain.
    const items = getSelectedItems();
    screen.setSelection([]);
    context.closeFolderSheet();
    if (items.length === 0) return;
    const destination = getDestination(mailboxId);
    analytics.logEmailMove({
      messageCount: items.length,
      targetMailboxType: resolveMailboxType(destination),
      source: 'selection_toolbar',
    });
    changes.move(items, destination, { sends: 'confirmed', countsArrivals: true });
  };

  return {
    toggleSelection,
    cancelSelection: () => screen.setSelection([]),
    pressAvatar(key: RowKey) {
      // The guard only keeps a drag from starting a selection; once one exists, presses go on
      // toggling rows.
      if (!screen.isTapGuarded() || isSelecting()) toggleSelection(key);
    },
    selectAll() {
      changeSelection(toggleAll(screen.getSelection(), screen.getItems().map(getRowKey)));
    },
    readSelection() {
      const items = getSelectedItems();
      if (items.length === 0) return;
      getHaptics().triggerLight();
      changes.toggleRead(items);
    },
    starSelection() {
      const items = getSelectedItems();
      if (items.length === 0) return;
      getHaptics().triggerLight();
      changes.toggleStars(items);
    },
    openMoveToFolder() {
      if (isSelecting() && getState().mailbox.selected) context.openFolderSheet();
    },
    moveSelection,
    trashSelection() {
      const items = getSelectedItems();
      const folder = getState().mailbox.selected;
      if (!folder || items.length === 0) return;
      for (const { id } of items) {
        analytics.logEmailDelete({ messageId: id, source: 'selection_toolbar' });
      }
      const isDrafts = isMailboxType(folder, 'drafts');
      // In these two folders the messages are removed for good instead of moved. The selection
      // ends without waiting for the discard question to be answered, which is harmless to the
      // change because it holds its own `items`.
      if (isDrafts || isMailboxType(folder, 'trash')) {
        if (isDrafts) void changes.discardDrafts(items);
        else changes.deleteForever(items);
        screen.setSelection([]);
        return;
      }
      const trash = findMailboxByType(getState().mailbox.data, 'trash');
      // `moveSelection` reads the selection itself, so it must still be intact here. Without a
      // trash folder it also stays, for the folder that the user picks in the sheet.
      if (trash) moveSelection(trash.id);
      else context.openFolderSheet();
    },
  };
}
