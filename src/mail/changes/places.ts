import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { type CachedList, getCachedMessages, getCachedThreads } from '@/mail/lists/cachedMail';
import { dropRows, namesMessage, replaceRows, restoreRows } from '@/mail/lists/listChanges';
import { messageApi } from '@/mail/lists/messageApi';
import { changeCachedMail } from '@/mail/lists/messageCacheSync';
import { isSameList, isSameMessage } from '@/mail/lists/messageList';
import { isListOnScreen, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import type { RemovedRowSnapshot } from '@/mail/lists/types';
import type { WishedFlags } from '@/mail/lists/wishes';
import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { MessageName } from './types';

/** Every place of the store that holds a message, for changes that the user sees before the service has confirmed them. */

const { util } = messageApi;

/**
 * Marks the cached threads that `isConcerned` names as old: open ones are read at once, others when they are opened.
 */
export function refetchThreadViews(
  store: StoreAccess,
  isConcerned: (rows: MessageRow[], threadId: string) => boolean,
): void {
  const tags = getCachedThreads(store.getState())
    .filter(({ originalArgs, data }) => isConcerned(data.results, originalArgs.threadId))
    .map(({ originalArgs }) => ({ type: 'Threads' as const, id: originalArgs.threadId }));
  if (tags.length > 0) store.dispatch(util.invalidateTags(tags));
}

/**
 * Replaces rows in all lists. Two places that share one list share the new one as well, so that only changed rows are
 * drawn.
 */
export function replaceInLists(store: StoreAccess, replace: (row: MessageRow) => MessageRow): void {
  const replaced = new Map<MessageRow[], MessageRow[]>();
  const change = (page: MailboxMessagesPage) => {
    const results = replaced.get(page.results) ?? replaceRows(page, replace).results;
    replaced.set(page.results, results);
    return results === page.results ? page : { ...page, results };
  };
  const { data, searchResults } = store.getState().message;
  const shown = change(data);
  if (shown !== data) store.dispatch(messageActions.setData(shown));
  changeCachedMail(store, { list: (list) => change(list.data) });
  const found = searchResults.map(replace);
  if (!isSameList(found, searchResults)) store.dispatch(messageActions.setSearchResults(found));
}

/**
 * Shows flags in lists, threads and open messages. A row that the list's filter no longer admits stays until the
 * service has answered: it would vanish under the finger.
 */
export function showFlags(store: StoreAccess, { showInList, showOnMessage }: WishedFlags): void {
  replaceInLists(store, showInList);
  changeCachedMail(store, { thread: (rows) => rows.map(showOnMessage), message: showOnMessage });
}

type Test = (row: Pick<MessageRow, 'mailbox' | 'id'>) => boolean;

export const nameMessages = (messages: readonly MessageName[]): Test =>
  namesMessage(messages.map(({ mailbox, id }) => ({ mailbox, uid: id })));

const snapshotRows = (rows: readonly MessageRow[], isTaken: Test): RemovedRowSnapshot[] =>
  rows.flatMap((message, index) => (isTaken(message) ? [{ message, index }] : []));

const getListKey = ({ endpointName, originalArgs: { mailbox, params = '' } }: CachedList) =>
  [endpointName, mailbox, params].join(' ');

/**
 * Takes messages out of every list. An open thread shows them in `destination`, or drops them when there is none.
 * Returns a function that puts some or all of them back: each cached list gets its own rows, and the list on screen
 * only if it is still the one that lost them.
 */
export function takeMessages(
  store: StoreAccess,
  messages: readonly MessageName[],
  destination?: string,
): (returning: readonly MessageName[]) => void {
  const { getState, dispatch } = store;
  const isTaken = nameMessages(messages);
  const { data, dataMailboxId } = getState().message;
  const query = selectCurrentListQuery(getState());
  const shown = snapshotRows(data.results, isTaken);
  if (shown.length > 0) {
    dispatch(messageActions.optimisticRemoveMessages({ messageIds: shown.map(({ message }) => message.id) }));
  }
  const takenFrom = new Map<string, RemovedRowSnapshot[]>();
  changeCachedMail(store, {
    list(list) {
      takenFrom.set(getListKey(list), snapshotRows(list.data.results, isTaken));
      return dropRows(list.data, isTaken);
    },
    thread(rows, threadId) {
      takenFrom.set(threadId, snapshotRows(rows, isTaken));
      if (destination === undefined) return rows.filter((row) => !isTaken(row));
      return rows.map((row) => (isTaken(row) ? { ...row, mailbox: destination } : row));
    },
  });
  const returnToSearch = takeFromSearch(store, isTaken);
  if (destination !== undefined) copyRead(store, isTaken, destination);

  return (returning) => {
    const isReturning = nameMessages(returning);
    const pick = (rows: RemovedRowSnapshot[] = []) => rows.filter(({ message }) => isReturning(message));
    const state = getState();
    if (dataMailboxId && isListOnScreen(state, dataMailboxId, query)) {
      if (state.message.dataMailboxId === dataMailboxId) {
        dispatch(messageActions.restoreOptimisticMessages({ messages: pick(shown) }));
      }
    }
    changeCachedMail(store, {
      list: (list) => restoreRows(list.data, pick(takenFrom.get(getListKey(list)))),
      thread: (rows, threadId) => returnToThread(rows, pick(takenFrom.get(threadId)), destination),
    });
    returnToSearch(isReturning);
  };
}

/** Shows the messages in their former folder again, and puts back those that the thread has dropped. */
function returnToThread(
  rows: MessageRow[],
  returning: readonly RemovedRowSnapshot[],
  destination = '',
): MessageRow[] {
  const results = [...rows];
  for (const { message, index } of returning) {
    const moved = results.findIndex((row) => isSameMessage(row, { ...message, mailbox: destination }));
    if (moved !== -1) results[moved] = message;
    else if (!results.some((row) => isSameMessage(row, message))) results.splice(index, 0, message);
  }
  return results;
}

/**
 * Messages return to the search results only if those haven't changed meanwhile: they may answer another text by then.
 */
function takeFromSearch({ getState, dispatch }: StoreAccess, isTaken: Test): (isReturning: Test) => void {
  const found = getState().message.searchResults;
  const left = found.filter((row) => !isTaken(row));
  if (left.length === found.length) return () => {};
  dispatch(messageActions.setSearchResults(left));
  return (isReturning) => {
    if (getState().message.searchResults !== left) return;
    dispatch(messageActions.setSearchResults(found.filter((row) => !isTaken(row) || isReturning(row))));
  };
}

/** Copies the bodies that were read to the new folder, where the service will know the messages a moment later. */
function copyRead({ getState, dispatch }: StoreAccess, isTaken: Test, mailbox: string): void {
  const entries = getCachedMessages(getState())
    .filter(isTaken)
    .map((message) => ({
      endpointName: 'getMessage' as const,
      arg: { mailbox, id: message.id },
      value: { ...message, mailbox },
    }));
  if (entries.length > 0) dispatch(util.upsertQueryEntries(entries));
}

/** Changes a folder's unread counter. */
export function addUnseen({ dispatch }: StoreAccess, mailboxId: string, count: number): void {
  if (count > 0) dispatch(mailboxActions.incrementUnseenCount({ mailboxId, count }));
  if (count < 0) dispatch(mailboxActions.decrementUnseenCount({ mailboxId, count: -count }));
}

/** How many of the messages lie in each folder. */
export function countByFolder(messages: readonly MessageName[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const { mailbox } of messages) counts.set(mailbox, (counts.get(mailbox) ?? 0) + 1);
  return counts;
}
