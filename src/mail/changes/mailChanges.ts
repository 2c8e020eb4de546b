import { userSelectors } from '@/accounts/userSelectors';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import { connectWishedFlags, type WishedFlags } from '@/mail/lists/wishes';
import type { StoreAccess } from '@/store/state';
import { deleteForever, discardDrafts, forgetDrafts } from './deletions';
import { createFlagWishes } from './flagWishes';
import { moveMessages } from './moves';
import { addUnseen, countByFolder, showFlags } from './places';
import { receiveUpdates } from './received';
import type { AnswerMark, KnownMessage, MessageName, MoveWish, PendingChange } from './types';

type Messages = readonly KnownMessage[];

export interface MailChanges {
  /**
   * Marks messages read or unread; a message that is so already costs no request. False when the service refused and
   * the messages show their former state. Of several calls for a message the last one wins.
   */
  setSeen: (messages: Messages, seen: boolean) => Promise<boolean>;
  /** A star is set on single messages and taken off their whole threads. Answers as `setSeen` does. */
  setFlagged: (messages: Messages, flagged: boolean) => Promise<boolean>;
  /** The messages leave the lists at once. The caller decides when the request is sent. */
  move: (messages: Messages, wish: MoveWish) => PendingChange;
  /** With `isAlone` a message leaves the rest of its thread where it is. */
  deleteForever: (messages: Messages, options?: { isAlone?: boolean }) => PendingChange;
  /** Rows of Drafts, each with all drafts that it stands for. */
  discardDrafts: (rows: Messages) => PendingChange;
  /**
   * The service marks an answered message by itself. This shows the mark at once, or removes it when the answer was
   * taken back.
   */
  showAnswered: (message: MessageName, mark: AnswerMark, isMarked?: boolean) => void;
  /** Removes drafts from the lists that the service has deleted by itself, because they were sent or replaced. */
  forgetDrafts: (mailbox: string, draftIds: readonly number[]) => void;
}

function createMailChanges(store: StoreAccess): MailChanges {
  const show = () => showFlags(store, flags);
  const reads = createFlagWishes(store, 'seen', (messages, seen) => {
    show();
    for (const [mailbox, count] of countByFolder(messages)) addUnseen(store, mailbox, seen ? -count : count);
    const userId = userSelectors.getMailOwnerId(store.getState());
    for (const { mailbox, id } of messages) messageBodyCache.setSeen(userId, mailbox, id, seen);
  });
  const stars = createFlagWishes(store, 'flagged', show);

  const flags: WishedFlags = {
    showInList: (row) => withFlags(row, reads.getWishOfRow(row), stars.getWishOfRow(row)),
    showOnMessage: (row) => withFlags(row, reads.getWishOfMessage(row), stars.getWishOfMessage(row)),
  };
  connectWishedFlags(store, flags);

  return {
    setSeen: reads.set,
    setFlagged: stars.set,
    move: (messages, wish) => moveMessages(store, messages, wish),
    deleteForever: (messages, { isAlone = false } = {}) => deleteForever(store, messages, isAlone),
    discardDrafts: (rows) => discardDrafts(store, rows),
    showAnswered({ mailbox, id }, mark, isMarked = true) {
      const messages = [{ thread: '', mailbox, uid: id }];
      receiveUpdates(store, messages, { [mark]: isMarked });
    },
    forgetDrafts: (mailbox, draftIds) => forgetDrafts(store, mailbox, draftIds),
  };
}

function withFlags<Message extends KnownMessage & MessageName>(
  message: Message,
  seen = message.seen,
  flagged = message.flagged,
): Message {
  return seen === message.seen && flagged === message.flagged ? message : { ...message, seen, flagged };
}

const changesByStore = new WeakMap<StoreAccess['getState'], MailChanges>();

/** One object for each store, so that the last wish wins over all screens. */
export function getMailChanges(store: StoreAccess): MailChanges {
  const known = changesByStore.get(store.getState);
  if (known) return known;
  const changes = createMailChanges(store);
  changesByStore.set(store.getState, changes);
  return changes;
}
