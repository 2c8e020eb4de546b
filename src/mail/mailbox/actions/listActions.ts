import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import type { FolderType, MailboxRecord } from '@/mail/folders/types';
import type { StoreAccess } from '@/store/state';
import {
  type Feedback,
  getMailChanges,
  type KnownMessage,
  type PendingChange,
  sendWithUndo,
  type UndoOffer,
} from '../../changes';
import {
  findMailboxByType,
  getFolderDisplayName,
  isMailboxType,
  resolveMailboxType,
} from '../../folders/folderModel';
import { isSameMessage } from '../../lists/messageList';
import { type EmailListItem, getRowKey, type RowKey, toKnownMessage } from '../rows/emailListItem';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import { type SelectionChange, toggleAll, toggleInSelection } from './selection';

const SELECTION_LIMIT = `Selection limit reached: maximum ${MAX_SELECTION_COUNT} emails.`;

/** What the actions on rows see of the screen. Every function answers for the moment at which it is called. */
export interface ListOnScreen {
  /** The live rows of the committed folder as last drawn. */
  getItems: () => readonly EmailListItem[];
  /** Nothing for a row of another folder. */
  getItem: (key: RowKey) => EmailListItem | undefined;
  /** In the order in which they were selected. */
  getSelection: () => readonly RowKey[];
  setSelection: (keys: readonly RowKey[]) => void;
  /** A pager or row gesture is under way or has just ended: what looks like a tap is its end. */
  isTapGuarded: () => boolean;
}

/** What the list's actions work with: the store, the screen, and the ways to tell the user something. */
export interface ActionContext extends StoreAccess, Feedback {
  screen: ListOnScreen;
  showSelectionLimit: (message: string) => void;
  openFolderSheet: () => void;
  closeFolderSheet: () => void;
}

type Items = readonly EmailListItem[];

/** Everything that the rows of the list and the selection's toolbar can do. Each does nothing for a row that the list lacks. */
export function createListActions(context: ActionContext) {
  const { screen, getHaptics, getState } = context;
  const mail = getMailChanges(context);

  const findFolder = (type: FolderType) => findMailboxByType(getState().mailbox.data, type);
  const getOpenFolder = () => getState().mailbox.selected;
  const getSelectedItems = () => screen.getSelection().flatMap((key) => screen.getItem(key) ?? []);
  const isSelecting = () => screen.getSelection().length > 0;

  /** With the flags that the store has now: the row may have been drawn before the last tap. */
  const getMessage = (item: EmailListItem): KnownMessage => {
    const message = toKnownMessage(item);
    const { seen, flagged } =
      getState().message.data.results.find((row) => isSameMessage(row, message)) ?? message;
    return { ...message, seen, flagged };
  };
  const getMessages = (items: Items) => items.map(getMessage);

  const changeSelection = ({ selection, isOverLimit }: SelectionChange) => {
    if (isOverLimit) {
      getHaptics().triggerError();
      context.showSelectionLimit(SELECTION_LIMIT);
    }
    screen.setSelection(selection);
  };
  /** A flag that silently goes back would look like a slip of the finger. */
  const flag = async (change: Promise<boolean>, failure: string) => {
    const account = guardAccount(getState);
    if ((await change) || !account.isCurrent()) return;
    getHaptics().triggerError();
    context.showError(failure);
  };
  const star = (messages: KnownMessage[], flagged: boolean) =>
    void flag(
      mail.setFlagged(messages, flagged),
      messages.length > 1 ? 'Failed to update stars' : 'Failed to update star status',
    );
  const markSeen = (messages: KnownMessage[], seen: boolean) =>
    void flag(
      mail.setSeen(messages, seen),
      `Failed to mark ${messages.length > 1 ? 'messages' : 'message'} as ${seen ? 'read' : 'unread'}`,
    );
  const toggleSelection = (key: RowKey) => changeSelection(toggleInSelection(screen.getSelection(), key));

  const askForFolder = (key: RowKey) => {
    screen.setSelection([key]);
    context.openFolderSheet();
  };

  const send = (change: PendingChange, offer: UndoOffer) =>
    void sendWithUndo(context, change, context, offer);
  const move = (
    items: Items,
    to: MailboxRecord,
    { sends, countsArrivals }: Pick<UndoOffer, 'sends'> & { countsArrivals: boolean },
  ) => {
    if (items.length === 0 || !getOpenFolder()) return;
    send(mail.move(getMessages(items), { to, countsArrivals }), {
      title: `Moved to ${getFolderDisplayName(to.name)}`,
      failure: items.length > 1 ? 'Failed to move messages' : 'Failed to move message',
      sends,
    });
  };
  /** Nothing takes a deletion back. */
  const remove = async (change: PendingChange, failure: string) => {
    const account = guardAccount(getState);
    if ((await change.send()) || !account.isCurrent()) return;
    getHaptics().triggerError();
    context.showError(failure);
  };
  const discardDrafts = (items: Items) =>
    void remove(
      mail.discardDrafts(getMessages(items)),
      items.length > 1 ? 'Failed to discard drafts' : 'Failed to discard draft',
    );
  const deleteForever = (items: Items) =>
    void remove(
      mail.deleteForever(getMessages(items)),
      items.length > 1 ? 'Failed to delete messages' : 'Failed to delete message',
    );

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
    move(items, destination, { sends: 'confirmed', countsArrivals: true });
  };

  return {
    star(key: RowKey) {
      const item = screen.getItem(key);
      if (!item || (screen.isTapGuarded() && !isSelecting())) return;
      getHaptics().triggerLight();
      const message = getMessage(item);
      star([message], !message.flagged);
    },
    toggleRead(key: RowKey) {
      const item = screen.getItem(key);
      if (!item) return;
      getHaptics().triggerLight();
      const message = getMessage(item);
      markSeen([message], !message.seen);
    },
    markRead(key: RowKey) {
      const item = screen.getItem(key);
      const message = item && getMessage(item);
      if (!message || message.seen) return;
      analytics.logEmailRead({ messageId: item.id, source: 'list' });
      // Nobody has asked for it, so nobody misses it.
      void mail.setSeen([message], true);
    },

    move(key: RowKey) {
      if (screen.getItem(key)) askForFolder(key);
    },
    trash(key: RowKey) {
      const item = screen.getItem(key);
      const folder = getOpenFolder();
      if (!item || !folder) return;
      getHaptics().triggerMedium();
      analytics.logEmailDelete({ messageId: item.id, source: 'swipe' });
      const trash = findFolder('trash');
      if (isMailboxType(folder, 'drafts')) discardDrafts([item]);
      else if (trash) move([item], trash, { sends: 'first', countsArrivals: true });
      else askForFolder(key);
    },
    junk(key: RowKey) {
      const item = screen.getItem(key);
      const junk = findFolder('junk');
      if (!item || !junk) return;
      getHaptics().triggerMedium();
      analytics.logEmailJunk({ messageId: item.id, source: 'swipe' });
      move([item], junk, { sends: 'first', countsArrivals: false });
    },
    restore(key: RowKey) {
      const item = screen.getItem(key);
      const inbox = findFolder('inbox');
      if (!item || !inbox) return;
      getHaptics().triggerMedium();
      move([item], inbox, { sends: 'first', countsArrivals: false });
    },

    toggleSelection,
    cancelSelection: () => screen.setSelection([]),
    pressAvatar(key: RowKey) {
      if (!screen.isTapGuarded() || isSelecting()) toggleSelection(key);
    },
    selectAll() {
      changeSelection(toggleAll(screen.getSelection(), screen.getItems().map(getRowKey)));
    },

    readSelection() {
      const messages = getMessages(getSelectedItems());
      if (messages.length === 0) return;
      getHaptics().triggerLight();
      markSeen(messages, !messages.every(({ seen }) => seen));
    },
    starSelection() {
      const messages = getMessages(getSelectedItems());
      if (messages.length === 0) return;
      getHaptics().triggerLight();
      star(messages, !messages.some(({ flagged }) => flagged));
    },
    openMoveToFolder() {
      if (isSelecting() && getOpenFolder()) context.openFolderSheet();
    },
    moveSelection,
    trashSelection() {
      const items = getSelectedItems();
      const folder = getOpenFolder();
      if (!folder || items.length === 0) return;
      for (const { id } of items) {
        analytics.logEmailDelete({ messageId: id, source: 'selection_toolbar' });
      }
      const isDrafts = isMailboxType(folder, 'drafts');
      if (isDrafts || isMailboxType(folder, 'trash')) {
        (isDrafts ? discardDrafts : deleteForever)(items);
        screen.setSelection([]);
        return;
      }
      const trash = findFolder('trash');
      if (trash) moveSelection(trash.id);
      else context.openFolderSheet();
    },
  };
}

export type ListActions = ReturnType<typeof createListActions>;
