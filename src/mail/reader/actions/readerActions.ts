import { analytics } from '@/analytics';
import type { MailChangesOnScreen } from '@/mail/changes/useMailChanges';
import { findMailboxByType, getMailboxName, isMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { isSameMessage } from '@/mail/lists/messageList';
import type { MessageRow } from '@/mail/records';
import type { Haptics } from '@/ui/hooks/haptics';
import type { ActionTarget } from '../conversation/useActionTarget';

/**
 * What the actions on an open message work with. Each function returns the current value, so the actions can be created
 * once.
 */
interface ReaderActionContext {
  mail: MailChangesOnScreen;
  getFolders: () => readonly MailboxRecord[];
  /** The row that stands for the message's thread in the folder's list. It may be that of a newer message. */
  findListRow: (message: MessageRow) => MessageRow | undefined;
  /** The message as it is now. An action's target is as old as the menu that the action was chosen from. */
  getCurrent: (message: MessageRow) => MessageRow;
  getHaptics: () => Haptics;
  leave: () => void;
  /** Keeps the open message on screen after it was moved: from now on the service knows it only in that folder. */
  follow: (mailboxId: string) => void;
}

export interface ReaderActions {
  star: (target: ActionTarget) => Promise<void>;
  markUnread: (target: ActionTarget) => Promise<void>;
  /** `isOwnMenu`: chosen in the menu of a single message; analytics doesn't count that. */
  trash: (target: ActionTarget, isOwnMenu?: boolean) => void;
  /** Moves the message to Junk, or from Junk back to the inbox. */
  junk: (target: ActionTarget) => void;
  moveTo: (target: ActionTarget, folderId: string) => void;
}

/**
 * After a message was moved or deleted, the same button acts on the next one. A second tap within this time is ignored.
 */
const SECOND_TAP_MS = 500;

export function createReaderActions(context: ReaderActionContext): ReaderActions {
  const { mail, getFolders, getHaptics, leave } = context;
  let takenAt = 0;
  const isSecondTap = () => {
    const last = takenAt;
    takenAt = Date.now();
    return takenAt - last < SECOND_TAP_MS;
  };
  const findFolder = (id: string) => getFolders().find((folder) => folder.id === id);

  const getRow = ({ message, isOpenMessage }: ActionTarget) =>
    (isOpenMessage && context.findListRow(message)) || message;

  /** Moves the open message with its whole thread, any other message of the thread alone. */
  const move = (
    target: ActionTarget,
    to: MailboxRecord,
    { failure = 'Failed to move message', isKeptOpen = false } = {},
  ) => {
    const { message, isOpenMessage } = target;
    const row = getRow(target);
    // The user has seen the message, but it may not be marked as read yet: that waits until the device is idle.
    if (isOpenMessage) void mail.setSeen([message], true);
    const moved = isOpenMessage && isSameMessage(row, message) ? { ...row, seen: true } : row;
    const change = mail.move([moved], { to, isAlone: !isOpenMessage });
    if (isOpenMessage && !isKeptOpen) leave();
    mail.sendWithUndo(
      {
        ...change,
        async send() {
          const isDone = await change.send();
          if (isDone && isOpenMessage) context.follow(to.id);
          return isDone;
        },
      },
      { title: `Message moved to ${getMailboxName(to)}`, failure, sends: 'last' },
    );
  };

  const deleteForever = (target: ActionTarget) => {
    const { isOpenMessage } = target;
    const change = mail.deleteForever([getRow(target)], { isAlone: !isOpenMessage });
    if (isOpenMessage) leave();
    const what = isOpenMessage ? 'conversation' : 'message';
    mail.sendWithUndo(change, {
      title: isOpenMessage ? 'Conversation deleted' : 'Message deleted',
      failure: `Failed to delete ${what}`,
      sends: 'last',
      showTimer: true,
    });
  };

  return {
    async star({ message }) {
      getHaptics().triggerLight();
      const change = mail.setFlagged([message], !message.flagged);
      await mail.tellFailure(change, () => 'Failed to update star status');
    },
    async markUnread({ message, isOpenMessage }) {
      getHaptics().triggerLight();
      const change = mail.setSeen([context.getCurrent(message)], false);
      const isDone = await mail.tellFailure(change, () => 'Failed to mark message as unread');
      if (isDone && isOpenMessage) leave();
    },
    trash(target, isOwnMenu = false) {
      if (isSecondTap()) return;
      const { id, mailbox } = target.message;
      getHaptics().triggerMedium();
      if (!isOwnMenu) analytics.logEmailDelete({ messageId: String(id), source: 'reader' });
      if (isMailboxType(findFolder(mailbox), 'trash')) return deleteForever(target);
      const trash = findMailboxByType(getFolders(), 'trash');
      if (trash) move(target, trash, { failure: 'Failed to move message to trash' });
    },
    junk(target) {
      if (isSecondTap()) return;
      const isJunk = isMailboxType(findFolder(target.message.mailbox), 'junk');
      const to = findMailboxByType(getFolders(), isJunk ? 'inbox' : 'junk');
      if (to) move(target, to);
    },
    moveTo(target, folderId) {
      const to = findFolder(folderId);
      if (!to) return;
      move(target, to, { isKeptOpen: !isMailboxType(to, 'trash') && !isMailboxType(to, 'junk') });
    },
  };
}
