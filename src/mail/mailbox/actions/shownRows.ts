import { userSelectors } from '@/accounts/userSelectors';
import type { MailboxMessagesPage, MessageRow, RemovedRowSnapshot } from '@/mail/lists/types';
import type { StoreAccess } from '@/store/state';
import { messageBodyCache } from '../../bodies/messageBodyCache';
import { mailboxActions } from '../../folders/mailboxSlice';
import { dropRows, restoreRows, updateRows } from '../../lists/listChanges';
import { putCachedList, syncMessageMetadataFromListItems } from '../../lists/messageCacheSync';
import { type CachedList, getCachedLists } from '../../lists/messagePages';
import { messageActions } from '../../lists/messageSlice';
import type { EmailListItem } from '../rows/emailListItem';
import { type ActionContext, type ActionOrigin, isOriginOnScreen } from './actionContext';

/** What the user sees at once, before the service has answered, and how it is taken back. */

/** Changes a folder's unread counter. */
export function addUnseen({ dispatch }: StoreAccess, mailboxId: string, count: number): void {
  if (count > 0) dispatch(mailboxActions.incrementUnseenCount({ mailboxId, count }));
  if (count < 0) dispatch(mailboxActions.decrementUnseenCount({ mailboxId, count: -count }));
}

type Flags = { seen: boolean } | { flagged: boolean };

/**
 * Shows flags wherever the messages of a folder are listed or open. Rows that a filter no longer admits leave its list
 * with the service's word, not under the finger.
 */
export function showFlags(context: ActionContext, rows: readonly EmailListItem[], flags: Flags): void {
  const [first] = rows;
  if (!first) return;
  const { mailboxId } = first;
  const ids = rows.map(({ id }) => Number(id));
  const { message } = context.getState();
  // Ids mean something only inside their folder.
  if (message.dataMailboxId === mailboxId) {
    context.dispatch(
      'seen' in flags
        ? messageActions.optimisticUpdateMessageSeen({ messageIds: ids, seen: flags.seen })
        : messageActions.optimisticUpdateMessageFlagged({ messageIds: ids, flagged: flags.flagged }),
    );
  }
  const concerned = new Set(ids);
  for (const list of getCachedLists(context.getState(), mailboxId)) {
    putCachedList(
      context,
      list,
      updateRows(list.data, ({ id }) => concerned.has(id), flags, 'all'),
    );
  }
  context.screen.refreshPreviews();
  syncMessageMetadataFromListItems(
    context,
    ids.map((id) => ({ mailbox: mailboxId, id, ...flags })),
  );
  if (!('seen' in flags)) return;
  const userId = userSelectors.getMailOwnerId(context.getState());
  for (const id of ids) messageBodyCache.setSeen(userId, mailboxId, id, flags.seen);
}

const snapshotRows = (page: MailboxMessagesPage, ids: ReadonlySet<number>): RemovedRowSnapshot[] =>
  page.results.flatMap((message, index) => (ids.has(message.id) ? [{ message, index }] : []));

const isSameEntry = (a: CachedList, b: CachedList) =>
  a.endpointName === b.endpointName &&
  (a.originalArgs.params ?? '') === (b.originalArgs.params ?? '') &&
  a.originalArgs.isValidating === b.originalArgs.isValidating;

/**
 * Takes rows out of every list of their folder. Returns the way back, for all of them or for some: each list gets its
 * own rows again, and the one on screen only while it is the list in which the action began.
 */
export function takeRows(
  context: ActionContext,
  origin: ActionOrigin,
  messageIds: number[],
): (returning?: readonly number[]) => void {
  const ids = new Set(messageIds);
  const isTaken = ({ id }: MessageRow) => ids.has(id);
  const shown = isOriginOnScreen(context, origin) ? snapshotRows(context.getState().message.data, ids) : [];
  if (shown.length > 0) context.dispatch(messageActions.optimisticRemoveMessages({ messageIds }));

  const cached = getCachedLists(context.getState(), origin.folder.id).map((list) => {
    putCachedList(context, list, dropRows(list.data, isTaken));
    return { list, rows: snapshotRows(list.data, ids) };
  });
  context.screen.refreshPreviews();

  return (returning = messageIds) => {
    const isReturning = ({ message }: RemovedRowSnapshot) => returning.includes(message.id);
    if (isOriginOnScreen(context, origin)) {
      const messages = shown.filter(isReturning);
      context.dispatch(messageActions.restoreOptimisticMessages({ messages }));
    }
    for (const list of getCachedLists(context.getState(), origin.folder.id)) {
      const rows = cached.find((entry) => isSameEntry(entry.list, list))?.rows ?? [];
      putCachedList(context, list, restoreRows(list.data, rows.filter(isReturning)));
    }
    context.screen.refreshPreviews();
  };
}
