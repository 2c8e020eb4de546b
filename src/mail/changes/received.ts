import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import { getCachedLists, getCachedMessages, getCachedRows } from '@/mail/lists/cachedMail';
import {
  addMessage,
  belongsToThreads,
  dropRows,
  judgeListQuery,
  mayAdmitRows,
  mayReplaceRows,
  namesMessage,
  updateRows,
  withUpdates,
} from '@/mail/lists/listChanges';
import { changeCachedMail, forgetCachedList, syncCurrentListToCache } from '@/mail/lists/messageCacheSync';
import { getEntryKey, messageQueries } from '@/mail/lists/messageQueries';
import { messageActions } from '@/mail/lists/messageSlice';
import type { MessageUpdateRef, ThreadMeta } from '@/mail/lists/types';
import { getWishedFlags } from '@/mail/lists/wishes';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { refetchThreadViews, replaceInLists, showFlags } from './places';

/**
 * Applies the service's events to every cached answer, so that lists, open threads and open messages agree without new
 * requests. A cached list changes only where its query can be judged on the device. One that may lack rows is dropped
 * and read again when it is shown.
 */

type MessageRef = Pick<MessageUpdateRef, 'mailbox' | 'uid'>;

function updateLists(
  store: StoreAccess,
  isConcerned: (row: MessageRow) => boolean,
  updates: Partial<MessageRow>,
): void {
  changeCachedMail(store, {
    list(list) {
      const { data, originalArgs } = list;
      const { filter } = judgeListQuery(originalArgs.params ?? '');
      const mayLackRows = mayAdmitRows(filter, updates) || mayReplaceRows(data, isConcerned, updates, filter);
      if (mayLackRows) forgetCachedList(store, list);
      return updateRows(data, isConcerned, updates, filter);
    },
  });
}

/** Looks for the message in all lists, threads and open messages. */
export function findThread(store: StoreAccess, ref: MessageRef): string | undefined {
  const state = store.getState();
  const isNamed = namesMessage([ref]);
  for (const rows of new Set([state.message.data.results, ...getCachedRows(state)])) {
    const row = rows.find(isNamed);
    if (row) return row.thread;
  }
  return undefined;
}

/** Adds a new message to the cached lists of its folder, and counts it in its thread in all others. */
export function receiveMessage(store: StoreAccess, message: MessageRow): void {
  // A thread that shows no messages any more may be open.
  refetchThreadViews(store, (_rows, threadId) => threadId === message.thread);
  // The event doesn't name the other drafts of the row, and drafts don't count in a thread.
  if (message.isDraft) return;
  changeCachedMail(store, {
    list(list) {
      const { data, originalArgs } = list;
      if (originalArgs.mailbox !== message.mailbox) return data;
      const { filter, isComplete } = judgeListQuery(originalArgs.params ?? '');
      if (isComplete) return addMessage(data, message, filter);
      forgetCachedList(store, list);
      return data;
    },
  });
  const { thread, threadSize } = message;
  const isInThread = belongsToThreads([thread ?? '']);
  replaceInLists(store, (row) =>
    isInThread(row) && !row.isDraft && row.threadSize !== threadSize ? { ...row, threadSize } : row,
  );
}

/** Removes messages that are in their folders no longer. */
export function loseMessages(store: StoreAccess, refs: readonly MessageRef[]): void {
  const { getState, dispatch } = store;
  dispatch(messageActions.loseMessages([...refs]));
  syncCurrentListToCache(store);
  const isGone = namesMessage(refs);
  changeCachedMail(store, { list: ({ data }) => dropRows(data, isGone) });
  refetchThreadViews(store, (rows) => rows.some(isGone));
  const userId = userSelectors.getMailOwnerId(getState());
  for (const { mailbox, uid } of refs) messageBodyCache.remove(userId, mailbox, uid);
}

/** Removes messages that were deleted. An open one is requested again: the answer tells its reader that it is gone. */
export function loseForGood(store: StoreAccess, refs: readonly MessageRef[]): void {
  loseMessages(store, refs);
  const tags = refs.map(({ mailbox, uid }) => ({
    type: 'Messages' as const,
    id: getEntryKey({ mailbox, id: uid }),
  }));
  store.dispatch(messageQueries.util.invalidateTags(tags));
}

/** Removes threads that have no messages any more. */
export function loseThreads(store: StoreAccess, threadIds: readonly string[]): void {
  const isGone = belongsToThreads(threadIds);
  const read = getCachedMessages(store.getState()).filter(isGone);
  loseForGood(
    store,
    read.map(({ mailbox, id }) => ({ mailbox, uid: id })),
  );
  store.dispatch(messageActions.removeThreads([...threadIds]));
  syncCurrentListToCache(store);
  changeCachedMail(store, {
    list: ({ data }) => dropRows(data, isGone),
    thread: (rows) => rows.filter((row) => !isGone(row)),
  });
}

export function receiveThreadSeen(store: StoreAccess, threadId: string, seen: boolean): void {
  const { filter } = store.getState().message;
  store.dispatch(messageActions.markThreadSeen({ threadId, value: seen, filter }));
  syncCurrentListToCache(store);
  markThreadSeen(store, threadId, seen);
  showFlags(store, getWishedFlags(store));
}

function markThreadSeen(store: StoreAccess, threadId: string, seen: boolean): void {
  const isConcerned = belongsToThreads([threadId]);
  updateLists(store, isConcerned, { seen });
  const mark = <Message extends MessageRow>(message: Message) =>
    isConcerned(message) ? withUpdates(message, { seen }) : message;
  changeCachedMail(store, { thread: (rows) => rows.map(mark), message: mark });
}

export type MessageUpdates = Partial<Pick<MessageRow, 'seen' | 'flagged' | 'answered' | 'forwarded'>>;

/**
 * Gives the named messages their new values in lists, threads and open messages. A flag that the user has changed since
 * keeps the user's value.
 */
export function receiveUpdates(
  store: StoreAccess,
  messages: readonly MessageUpdateRef[],
  updates: MessageUpdates,
): void {
  const { flagged } = updates;
  changeListOnScreen(store, messages, updates);
  if (flagged !== undefined) {
    markThreadsFlagged(store, messages.map(({ thread }) => thread).filter(Boolean), flagged);
  }
  syncCurrentListToCache(store);
  updateLists(store, namesMessage(messages), updates);
  showOnOpenMessages(store, messages, updates);
}

/** The same for open messages and threads, without the lists. */
export function showOnOpenMessages(
  store: StoreAccess,
  messages: readonly MessageRef[],
  updates: MessageUpdates,
): void {
  const isNamed = namesMessage(messages);
  const update = <Message extends MessageRow>(message: Message) =>
    isNamed(message) ? withUpdates(message, updates) : message;
  changeCachedMail(store, { thread: (rows) => rows.map(update), message: update });
  showFlags(store, getWishedFlags(store));
}

function changeListOnScreen(
  { getState, dispatch }: StoreAccess,
  messages: readonly MessageRef[],
  updates: MessageUpdates,
): void {
  const { mailbox, message } = getState();
  const currentMailboxId = mailbox.selected?.id;
  const { filter } = message;
  dispatch(messageActions.updateMessageFlags({ updates, messages: [...messages], currentMailboxId, filter }));
}

/** In lists a thread shows the star of any of its messages: all its rows change together. */
function markThreadsFlagged(store: StoreAccess, threadIds: readonly string[], flagged: boolean): void {
  const isInThread = belongsToThreads(threadIds);
  const rows = store.getState().message.data.results.filter(isInThread);
  changeListOnScreen(
    store,
    rows.map(({ mailbox, id }) => ({ mailbox, uid: id })),
    { flagged },
  );
  updateLists(store, isInThread, { flagged });
}

/**
 * A message has lost its star, and another one of its thread may still have one. Asks the service for the listed
 * threads; false when it didn't answer, so that the caller reads the lists again.
 */
export async function receiveStarOff(
  store: StoreAccess,
  messages: readonly MessageUpdateRef[],
): Promise<boolean> {
  const guard = guardAccount(store.getState);
  const lists = getCachedLists(store.getState()).map(({ data }) => data.results);
  const threadIds = [...new Set(messages.map(({ thread }) => thread))].filter((thread) =>
    lists.some((rows) => rows.some(belongsToThreads([thread]))),
  );
  const outcomes = await Promise.all(
    threadIds.map(async (threadId) => {
      const read = () =>
        store.dispatch(messageQueries.endpoints.getThreadMeta.initiate(threadId, ASK_SERVICE));
      const { data } = await askAfterChange(guard, read);
      if (data && guard.isCurrent()) applyThreadMeta(store, data);
      return data !== undefined;
    }),
  );
  return outcomes.every(Boolean);
}

/**
 * The answer describes the whole thread. "Not all read" says nothing about a single message, which then stays as it
 * was.
 */
function applyThreadMeta(store: StoreAccess, { id, seen, flagged }: ThreadMeta): void {
  markThreadsFlagged(store, [id], flagged);
  if (seen) receiveThreadSeen(store, id, true);
  else syncCurrentListToCache(store);
  showFlags(store, getWishedFlags(store));
}
