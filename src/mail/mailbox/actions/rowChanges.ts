import { guardAccount } from '@/accounts/accountGuard';
import { getMailChanges, type KnownMessage, sendWithUndo, tellFailure, type UndoOffer } from '@/mail/changes';
import { getMailboxName } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { isSameMessage } from '@/mail/lists/messageList';
import { type EmailListItem, toKnownMessage } from '../rows/emailListItem';
import type { ActionContext } from './types';

type Items = readonly EmailListItem[];

/**
 * Changes messages of the list. When the service refuses a change, an error toast appears and the rows return to their
 * former state.
 */
export function createRowChanges(context: ActionContext) {
  const { getState } = context;
  const mail = getMailChanges(context);

  /** Takes the flags from the store: the row may have been drawn before the user's last tap. */
  const getMessage = (item: EmailListItem): KnownMessage => {
    const message = toKnownMessage(item);
    const { seen, flagged } =
      getState().message.data.results.find((row) => isSameMessage(row, message)) ?? message;
    return { ...message, seen, flagged };
  };
  const getMessages = (items: Items) => items.map(getMessage);

  const follow = (change: Promise<boolean>, failure: string) =>
    tellFailure(context, change, context, () => failure);

  return {
    /** Stars all messages. If any of them has a star already, all stars are removed instead. */
    toggleStars(items: Items) {
      const messages = getMessages(items);
      void follow(
        mail.setFlagged(messages, !messages.some(({ flagged }) => flagged)),
        items.length > 1 ? 'Failed to update stars' : 'Failed to update star status',
      );
    },
    /** Marks all messages as read. If all are read already, they become unread instead. */
    toggleRead(items: Items) {
      const messages = getMessages(items);
      const seen = messages.some((message) => !message.seen);
      void follow(
        mail.setSeen(messages, seen),
        `Failed to mark ${items.length > 1 ? 'messages' : 'message'} as ${seen ? 'read' : 'unread'}`,
      );
    },
    isUnread: (item: EmailListItem) => !getMessage(item).seen,
    /** Opening a message marks it as read. The user did not ask for that, so a refusal shows no error. */
    markOpened: (item: EmailListItem) => void mail.setSeen([getMessage(item)], true),

    move(
      items: Items,
      to: MailboxRecord,
      { sends, countsArrivals }: Pick<UndoOffer, 'sends'> & { countsArrivals: boolean },
    ) {
      if (items.length === 0 || !getState().mailbox.selected) return;
      void sendWithUndo(context, mail.move(getMessages(items), { to, countsArrivals }), context, {
        title: `Moved to ${getMailboxName(to)}`,
        failure: items.length > 1 ? 'Failed to move messages' : 'Failed to move message',
        sends,
      });
    },
    /**
     * Can't be undone. A row may stand for several drafts of one conversation, so the user confirms their number first.
     */
    async discardDrafts(items: Items) {
      const account = guardAccount(getState);
      const messages = getMessages(items);
      const drafts = messages.flatMap(({ mailbox, id, draftIds }) =>
        (draftIds?.length ? draftIds : [id]).map((draft) => ({ mailbox, id: String(draft) })),
      );
      if (drafts.length > items.length && !(await context.confirmDiscard(drafts.length))) return;
      if (!account.isCurrent()) return;
      const change = mail.discardDrafts(messages);
      // Before the request: a save that is still under way would create the drafts again.
      await context.discardLetters(drafts);
      await follow(change.send(), items.length > 1 ? 'Failed to discard drafts' : 'Failed to discard draft');
    },
    /** Can't be undone. */
    deleteForever(items: Items) {
      void follow(
        mail.deleteForever(getMessages(items)).send(),
        items.length > 1 ? 'Failed to delete messages' : 'Failed to delete message',
      );
    },
  };
}

export type RowChanges = ReturnType<typeof createRowChanges>;
