import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { MessageRow, MessageUpdateRef, ThreadMeta } from '@/mail/lists/types';
import type { StoreAccess } from '@/store/state';
import { getCachedMessages, getCachedThreads } from '../lists/cachedMessages';
import {
  addMessage,
  belongsToThreads,
  dropRows,
  judgeListQuery,
  mayAdmitRows,
  namesMessage,
  updateRows,
} from '../lists/listChanges';
import {
  forgetCachedList,
  putCachedList,
  syncCurrentListToCache,
  syncMessageMetadataFromListItems,
} from '../lists/messageCacheSync';
import { getThreadIdsToSyncForCurrentMailbox } from '../lists/messageList';
import { getCachedLists } from '../lists/messagePages';
import { messageQueries } from '../lists/messageQueries';
import { messageActions } from '../lists/messageSlice';
import { replaceInLists, updateThreadViews } from './places';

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
    putCachedList(store, list, updateRows(list.data, isConcerned, updates, filter));
    if (mayAdmitRows(filter, updates)) forgetCachedList(store, list);
  }
}

/** The number beside a thread follows its messages, in whatever folder they come. Drafts are no part of a thread. */
export function showThreadSize(store: StoreAccess, { thread, threadSize }: MessageRow): void {
  const isInThread = belongsToThreads([thread ?? '']);
  replaceInLists(store, (row) =>
    isInThread(row) && !row.isDraft && row.threadSize !== threadSize ? { ...row, threadSize } : row,
  );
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

/** A new message joins the cached lists of its folder that can be judged. */
export function addMessageToCaches(store: StoreAccess, message: MessageRow): void {
  for (const list of getCachedLists(store.getState(), message.mailbox)) {
    const { filter, isComplete } = judgeListQuery(list.originalArgs.params ?? '');
    if (isComplete) putCachedList(store, list, addMessage(list.data, message, filter));
    else forgetCachedList(store, list);
  }
}

/** Messages that are no longer where they were leave every cached list. */
export function removeMessagesFromLists(store: StoreAccess, refs: readonly MessageRef[]): void {
  const isGone = namesMessage(refs);
  for (const list of getCachedLists(store.getState()))
    putCachedList(store, list, dropRows(list.data, isGone));
}

export function markThreadsSeenInMessageCaches(
  store: StoreAccess,
  threadIds: readonly string[],
  seen = true,
): void {
  const isConcerned = belongsToThreads(threadIds);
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

/**
 * Lists show the star of a thread on its row; an open thread shows it on the messages that have it. Without a word on
 * which those are, all that is known is that a thread without a star has none on any message.
 */
export function markThreadFlaggedInMessageCaches(
  store: StoreAccess,
  threadIds: readonly string[],
  flagged: boolean,
  refs: readonly MessageRef[] = [],
): void {
  const isInThread = belongsToThreads(threadIds);
  const isNamed = refs.length > 0 ? namesMessage(refs) : () => !flagged;
  updateLists(store, isInThread, { flagged });
  updateThreadViews(store, (rows) =>
    rows.map((row) =>
      isInThread(row) && isNamed(row) && row.flagged !== flagged ? { ...row, flagged } : row,
    ),
  );
  syncMessageMetadataFromListItems(
    store,
    refs.map(({ mailbox, uid }) => ({ mailbox, id: uid, flagged })),
  );
}

export type MessageUpdates = Partial<Pick<MessageRow, 'seen' | 'flagged' | 'answered' | 'forwarded'>>;

/** The lists take the values. A star shows on the whole thread there, so all its rows follow one message. */
export function applyUpdates(
  store: StoreAccess,
  messages: readonly MessageUpdateRef[],
  updates: MessageUpdates,
): void {
  const { mailbox, message } = store.getState();
  const { filter } = message;
  const { flagged } = updates;
  const threadIds = flagged === undefined ? [] : messages.map(({ thread }) => thread).filter(Boolean);
  const changeListOnScreen = (named: MessageRef[], changed: MessageUpdates) => {
    const currentMailboxId = mailbox.selected?.id;
    store.dispatch(
      messageActions.updateMessageFlags({ updates: changed, messages: named, currentMailboxId, filter }),
    );
  };
  changeListOnScreen([...messages], updates);
  if (threadIds.length > 0) {
    const rows = store.getState().message.data.results.filter(belongsToThreads(threadIds));
    changeListOnScreen(
      rows.map((row) => ({ mailbox: row.mailbox, uid: row.id })),
      { flagged },
    );
  }
  syncCurrentListToCache(store);
  updateLists(store, namesMessage(messages), updates);
  if (flagged !== undefined) markThreadFlaggedInMessageCaches(store, threadIds, flagged, messages);
}

/** The same for the messages and threads that are open or were. */
export function updateOpenMessages(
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
}

export function removeThreadsFromAllCaches(store: StoreAccess, threadIds: readonly string[]): void {
  const isRemoved = belongsToThreads(threadIds);
  for (const list of getCachedLists(store.getState()))
    putCachedList(store, list, dropRows(list.data, isRemoved));
  updateThreadViews(store, (rows) => rows.filter((row) => !isRemoved(row)));
}

/**
 * Asks the service for the state of the threads that the open folder shows, and applies it. False when it could not be
 * asked for all of them: only a new list can tell then.
 */
export async function syncThreadMetaAfterMessageUpdate(
  store: StoreAccess,
  refs: readonly MessageUpdateRef[],
): Promise<boolean> {
  const { mailbox, message } = store.getState();
  if (!mailbox.selected) return true;
  const threadIds = getThreadIdsToSyncForCurrentMailbox(refs, message.data.results, mailbox.selected.id);
  const guard = guardAccount(store.getState);
  const outcomes = await Promise.all(
    threadIds.map(async (threadId) => {
      const { data } = await store.dispatch(messageQueries.endpoints.getThreadMeta.initiate(threadId, ANEW));
      if (data && guard.isCurrent()) applyThreadMeta(store, data);
      return data !== undefined;
    }),
  );
  return outcomes.every(Boolean);
}

/** The service speaks of the thread as a whole: when not all of it is read, each message stays as it was. */
function applyThreadMeta(store: StoreAccess, { id, seen, flagged }: ThreadMeta): void {
  const { mailbox, message } = store.getState();
  if (!mailbox.selected) return;
  const isInThread = belongsToThreads([id]);
  store.dispatch(
    messageActions.updateMessageFlags({
      updates: seen ? { seen, flagged } : { flagged },
      messages: message.data.results.filter(isInThread).map((row) => ({ mailbox: row.mailbox, uid: row.id })),
      currentMailboxId: mailbox.selected.id,
      filter: message.filter,
    }),
  );
  syncCurrentListToCache(store);
  if (seen) markThreadsSeenInMessageCaches(store, [id]);
  markThreadFlaggedInMessageCaches(store, [id], flagged);
}
