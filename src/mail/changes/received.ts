import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { ANEW, askAfterChange } from '@/api/anew';
import type { MessageUpdateRef, ThreadMeta } from '@/mail/lists/types';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { messageBodyCache } from '../bodies/messageBodyCache';
import { getCachedMessages, getCachedThreads } from '../lists/cachedMessages';
import {
  addMessage,
  belongsToThreads,
  dropRows,
  judgeListQuery,
  mayAdmitRows,
  mayReplaceRows,
  namesMessage,
  updateRows,
} from '../lists/listChanges';
import {
  forgetCachedList,
  putCachedList,
  syncCurrentListToCache,
  syncMessageMetadataFromListItems,
} from '../lists/messageCacheSync';
import { getCachedLists } from '../lists/messagePages';
import { messageQueries } from '../lists/messageQueries';
import { messageActions } from '../lists/messageSlice';
import { getWishedFlags } from '../lists/wishes';
import { refetchThreadViews, replaceInLists, showFlags, updateThreadViews } from './places';

/**
 * Carries what the service says of mail into every cached answer that shows it, so that lists, open threads and open
 * messages agree without asking again. A cached list is changed only as far as its query can be judged here; one that
 * may now lack rows is forgotten and read anew when it is next shown.
 */

type MessageRef = Pick<MessageUpdateRef, 'mailbox' | 'uid'>;

function updateLists(
  store: StoreAccess,
  isConcerned: (row: MessageRow) => boolean,
  updates: Partial<MessageRow>,
): void {
  for (const list of getCachedLists(store.getState())) {
    const { filter } = judgeListQuery(list.originalArgs.params ?? '');
    const mayLackRows =
      mayAdmitRows(filter, updates) || mayReplaceRows(list.data, isConcerned, updates, filter);
    putCachedList(store, list, updateRows(list.data, isConcerned, updates, filter));
    if (mayLackRows) forgetCachedList(store, list);
  }
}

/** The thread of a message that some place knows. */
export function findThread(store: StoreAccess, ref: MessageRef): string | undefined {
  const state = store.getState();
  const isNamed = namesMessage([ref]);
  const places = [
    state.message.data.results,
    ...getCachedLists(state, ref.mailbox).map(({ data }) => data.results),
    ...getCachedThreads(state).map(({ data }) => data.results),
    getCachedMessages(state),
  ];
  for (const rows of new Set(places)) {
    const row = rows.find(isNamed);
    if (row) return row.thread;
  }
  return undefined;
}

/** A new message joins the cached lists of its folder that can be judged, and counts in its thread wherever that is listed. */
export function receiveMessage(store: StoreAccess, message: MessageRow): void {
  // An open thread may have lost all its messages before.
  refetchThreadViews(store, (_rows, threadId) => threadId === message.thread);
  // A row of Drafts stands for all drafts of its thread, which the event does not name, and drafts are no part of a thread.
  if (message.isDraft) return;
  for (const list of getCachedLists(store.getState(), message.mailbox)) {
    const { filter, isComplete } = judgeListQuery(list.originalArgs.params ?? '');
    if (isComplete) putCachedList(store, list, addMessage(list.data, message, filter));
    else forgetCachedList(store, list);
  }
  const { thread, threadSize } = message;
  const isInThread = belongsToThreads([thread ?? '']);
  replaceInLists(store, (row) =>
    isInThread(row) && !row.isDraft && row.threadSize !== threadSize ? { ...row, threadSize } : row,
  );
}

/** Messages that are no longer where they were: moved, deleted or sent. */
export function loseMessages(store: StoreAccess, refs: readonly MessageRef[]): void {
  const { getState, dispatch } = store;
  dispatch(messageActions.loseMessages([...refs]));
  syncCurrentListToCache(store);
  const isGone = namesMessage(refs);
  for (const list of getCachedLists(getState())) putCachedList(store, list, dropRows(list.data, isGone));
  refetchThreadViews(store, (rows) => rows.some(isGone));
  const userId = userSelectors.getMailOwnerId(getState());
  for (const { mailbox, uid } of refs) messageBodyCache.remove(userId, mailbox, uid);
}

/** Threads of which nothing is left. */
export function loseThreads(store: StoreAccess, threadIds: readonly string[]): void {
  const isGone = belongsToThreads(threadIds);
  store.dispatch(messageActions.removeThreads([...threadIds]));
  syncCurrentListToCache(store);
  for (const list of getCachedLists(store.getState())) {
    putCachedList(store, list, dropRows(list.data, isGone));
  }
  updateThreadViews(store, (rows) => rows.filter((row) => !isGone(row)));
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
  updateThreadViews(store, (rows) =>
    rows.map((row) => (isConcerned(row) && row.seen !== seen ? { ...row, seen } : row)),
  );
  syncMessageMetadataFromListItems(
    store,
    getCachedMessages(store.getState())
      .filter(isConcerned)
      .map(({ mailbox, id }) => ({ mailbox, id, seen })),
  );
}

export type MessageUpdates = Partial<Pick<MessageRow, 'seen' | 'flagged' | 'answered' | 'forwarded'>>;

/** The named messages take the values wherever they are listed or open. What the user has wished since stays. */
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

/** The same for the messages and threads alone that are open or were. */
export function showOnOpenMessages(
  store: StoreAccess,
  messages: readonly MessageRef[],
  updates: MessageUpdates,
): void {
  syncMessageMetadataFromListItems(
    store,
    messages.map(({ mailbox, uid }) => ({ ...updates, mailbox, id: uid })),
  );
  const isNamed = namesMessage(messages);
  updateThreadViews(store, (rows) => rows.map((row) => (isNamed(row) ? { ...row, ...updates } : row)));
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

/** A star shows on the whole thread in lists, so all its rows follow one message. */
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
 * A message has lost its star, and only the service knows whether another one of its thread still has one. Asks for the
 * threads that are listed somewhere; false when the service could not be asked, and only new lists can tell.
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
      const read = () => store.dispatch(messageQueries.endpoints.getThreadMeta.initiate(threadId, ANEW));
      const { data } = await askAfterChange(guard, read);
      if (data && guard.isCurrent()) applyThreadMeta(store, data);
      return data !== undefined;
    }),
  );
  return outcomes.every(Boolean);
}

/** The service speaks of the thread as a whole: when not all of it is read, each message stays as it was. */
function applyThreadMeta(store: StoreAccess, { id, seen, flagged }: ThreadMeta): void {
  markThreadsFlagged(store, [id], flagged);
  if (seen) receiveThreadSeen(store, id, true);
  else syncCurrentListToCache(store);
  showFlags(store, getWishedFlags(store));
}
