import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { StoreAccess } from '@/store/state';
import {
  addMessage,
  belongsToThreads,
  dropRows,
  judgeListQuery,
  mayAdmitRows,
  namesMessage,
  restoreRows,
  updateRows,
} from './listChanges';
import { getMessageKey, getThreadIdsToSyncForCurrentMailbox, isSameList } from './messageList';
import { selectCurrentListQuery } from './messageListSelectors';
import { type CachedList, getCachedLists } from './messagePages';
import { messageQueries } from './messageQueries';
import { messageActions } from './messageSlice';
import { areMessageListsEquivalent } from './rowSignature';
import type {
  MailboxMessagesPage,
  MessageRow,
  MessageUpdateRef,
  RemovedRowSnapshot,
  ThreadMeta,
} from './types';

/**
 * Carries a change of mail into every cached answer that shows it, so that lists, open threads and open messages
 * agree without asking the service again. A cached list is changed only as far as its query can be judged here;
 * one that may now lack rows is forgotten and read anew when it is next shown.
 */

type MessageRef = Pick<MessageUpdateRef, 'mailbox' | 'uid'>;

const { util, endpoints } = messageQueries;

/** Replaces a list as a whole: patches of single rows would copy every row that they move. */
export function putCachedList({ dispatch }: StoreAccess, list: CachedList, page: MailboxMessagesPage): void {
  if (page === list.data) return;
  dispatch(util.updateQueryData(list.endpointName, list.originalArgs, () => page, false));
}

/** A list that somebody shows stays: whoever changes the list on screen also refreshes it. */
export function forgetCachedList(
  { dispatch }: StoreAccess,
  { endpointName, originalArgs }: CachedList,
): void {
  dispatch(util.removeQueryData(endpointName, originalArgs, { onlyIfUnused: true }));
}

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

interface CachedThread {
  originalArgs: { threadId: string };
  data: { results: MessageRow[] };
}

interface CachedMessage {
  data: MessageRow;
}

const getCached = <Entry>({ getState }: StoreAccess, endpointName: string): Entry[] =>
  Object.values(getState().messageApi.queries).filter(
    (entry) => entry?.endpointName === endpointName && entry.data !== undefined,
  ) as Entry[];

const getCachedThreads = (store: StoreAccess) => getCached<CachedThread>(store, 'getThreads');

function updateThreadViews(store: StoreAccess, change: (rows: MessageRow[]) => MessageRow[]): void {
  for (const { originalArgs, data } of getCachedThreads(store)) {
    const results = change(data.results);
    if (isSameList(results, data.results)) continue;
    store.dispatch(util.updateQueryData('getThreads', originalArgs, () => ({ ...data, results }), false));
  }
}

/** Threads that hold such a row are read anew: at once when open, otherwise when next opened. */
export function refetchThreadViews(store: StoreAccess, isConcerned: (row: MessageRow) => boolean): void {
  const tags = getCachedThreads(store)
    .filter(({ data }) => data.results.some(isConcerned))
    .map(({ originalArgs }) => ({ type: 'Threads' as const, id: originalArgs.threadId }));
  if (tags.length > 0) store.dispatch(util.invalidateTags(tags));
}

/** A page that was read under a query becomes what every entry of this folder and query holds. */
export function syncMailboxListToCache(
  store: StoreAccess,
  mailboxId: string,
  params: string,
  page: MailboxMessagesPage,
): void {
  for (const list of getCachedLists(store.getState(), mailboxId)) {
    if ((list.originalArgs.params ?? '') !== params) continue;
    const isAlike = areMessageListsEquivalent(list.data.results, page.results);
    const results = isAlike ? list.data.results : page.results;
    const { total, nextCursor, prevCursor } = list.data;
    const isUnchanged =
      isAlike && total === page.total && nextCursor === page.nextCursor && prevCursor === page.prevCursor;
    if (!isUnchanged) putCachedList(store, list, { ...list.data, ...page, results });
  }
}

/** What the list on screen became is what its cached entries hold, so that coming back to it shows the same. */
export function syncCurrentListToCache(store: StoreAccess): void {
  const state = store.getState();
  const { data, dataMailboxId } = state.message;
  if (!dataMailboxId || dataMailboxId !== state.mailbox.selected?.id) return;
  const { nextCursor, prevCursor } = data;
  syncMailboxListToCache(store, dataMailboxId, selectCurrentListQuery(state), {
    ...data,
    nextCursor,
    prevCursor,
  });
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

const SHARED_FLAGS = ['seen', 'flagged', 'answered', 'forwarded'] as const;

type ListedFlags = Pick<MessageRow, 'mailbox' | 'id' | (typeof SHARED_FLAGS)[number]>;

/** Values that a list knows become those of the messages that are open or were read. */
export function syncMessageMetadataFromListItems(store: StoreAccess, items: readonly ListedFlags[]): void {
  const listed = new Map(items.map((item) => [getMessageKey(item.mailbox, item.id), item]));
  for (const { data } of getCached<CachedMessage>(store, 'getMessage')) {
    const { mailbox, id } = data;
    const item = listed.get(getMessageKey(mailbox, id));
    const changed = SHARED_FLAGS.filter(
      (flag) => typeof item?.[flag] === 'boolean' && item[flag] !== data[flag],
    );
    if (changed.length === 0) continue;
    const flags = Object.fromEntries(changed.map((flag) => [flag, item?.[flag]]));
    store.dispatch(
      util.updateQueryData('getMessage', { mailbox, id }, (message) => void Object.assign(message, flags)),
    );
  }
}

/** The named messages take the values wherever they are listed. */
export function updateMessagesInLists(
  store: StoreAccess,
  refs: readonly MessageRef[],
  updates: Partial<MessageRow>,
): void {
  updateLists(store, namesMessage(refs), updates);
}

/** The same in the threads that are open or were. */
export function updateReaderThreadMessages(
  store: StoreAccess,
  refs: readonly MessageRef[],
  updates: Partial<MessageRow>,
): void {
  const isNamed = namesMessage(refs);
  updateThreadViews(store, (rows) => rows.map((row) => (isNamed(row) ? { ...row, ...updates } : row)));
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
  const messages = getCached<CachedMessage>(store, 'getMessage').map(({ data }) => data);
  syncMessageMetadataFromListItems(
    store,
    messages.filter(isConcerned).map(({ mailbox, id }) => ({ mailbox, id, seen })),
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

export function removeThreadsFromAllCaches(store: StoreAccess, threadIds: readonly string[]): void {
  const isRemoved = belongsToThreads(threadIds);
  for (const list of getCachedLists(store.getState()))
    putCachedList(store, list, dropRows(list.data, isRemoved));
  updateThreadViews(store, (rows) => rows.filter((row) => !isRemoved(row)));
}

const getPagerLists = (store: StoreAccess, mailboxId: string) =>
  getCachedLists(store.getState(), mailboxId).filter(
    ({ endpointName }) => endpointName === 'getMailboxMessagesPage',
  );

/** For a change that the user made and the service has yet to confirm. */
export function removeMessagesFromMailboxPageCaches(
  store: StoreAccess,
  mailboxId: string,
  messageIds: readonly number[],
): void {
  const isRemoved = namesMessage(messageIds.map((uid) => ({ mailbox: mailboxId, uid })));
  for (const list of getPagerLists(store, mailboxId))
    putCachedList(store, list, dropRows(list.data, isRemoved));
}

/** Takes such a change back. */
export function restoreMessagesToMailboxPageCaches(
  store: StoreAccess,
  mailboxId: string,
  snapshots: readonly RemovedRowSnapshot[],
): void {
  for (const list of getPagerLists(store, mailboxId)) {
    putCachedList(store, list, restoreRows(list.data, snapshots));
  }
}

/**
 * Asks the service for the state of the threads that the open folder shows, and applies it. Settles when every
 * thread has been applied or has failed; one that failed keeps its state until the next refresh.
 */
export async function syncThreadMetaAfterMessageUpdate(
  store: StoreAccess,
  refs: readonly MessageUpdateRef[],
): Promise<void> {
  const { mailbox, message } = store.getState();
  if (!mailbox.selected) return;
  const threadIds = getThreadIdsToSyncForCurrentMailbox(refs, message.data.results, mailbox.selected.id);
  const guard = guardAccount(store.getState);
  await Promise.all(
    threadIds.map(async (threadId) => {
      const { data } = await store.dispatch(endpoints.getThreadMeta.initiate(threadId, ANEW));
      if (data && guard.isCurrent()) applyThreadMeta(store, data);
    }),
  );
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
