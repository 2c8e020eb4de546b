import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { getCachedMessages } from './cachedMessages';
import { getMessageKey } from './messageList';
import { selectCurrentListQuery } from './messageListSelectors';
import { type CachedList, getCachedLists } from './messagePages';
import { messageQueries } from './messageQueries';
import { areMessageListsEquivalent } from './rowSignature';

/** Copies changes of the list on screen to the cached lists of the same query and to open messages. */

const { util } = messageQueries;

/** Replaces the whole list: patches of single rows would copy every row that they move. */
export function putCachedList({ dispatch }: StoreAccess, list: CachedList, page: MailboxMessagesPage): void {
  if (page === list.data) return;
  dispatch(util.updateQueryData(list.endpointName, list.originalArgs, () => page, false));
}

/** Drops a cached list, unless a screen shows it: the caller refreshes the list on screen. */
export function forgetCachedList(
  { dispatch }: StoreAccess,
  { endpointName, originalArgs }: CachedList,
): void {
  dispatch(util.removeQueryData(endpointName, originalArgs, { onlyIfUnused: true }));
}

/** Gives the page to every cached list of this folder and query. */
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

/** Copies the list on screen to its cached entries, so that the folder looks the same when the user returns. */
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

const SHARED_FLAGS = ['seen', 'flagged', 'answered', 'forwarded'] as const;

type ListedFlags = Pick<MessageRow, 'mailbox' | 'id' | 'threadSize' | (typeof SHARED_FLAGS)[number]>;

/**
 * Copies flags of listed rows to the cached messages. The star of a row that stands for a thread belongs to the thread
 * and isn't copied.
 */
export function syncMessageMetadataFromListItems(store: StoreAccess, items: readonly ListedFlags[]): void {
  const listed = new Map(items.map((item) => [getMessageKey(item.mailbox, item.id), item]));
  for (const data of getCachedMessages(store.getState())) {
    const { mailbox, id } = data;
    const item = listed.get(getMessageKey(mailbox, id));
    const isOfThread = (item?.threadSize ?? 1) > 1;
    const changed = SHARED_FLAGS.filter(
      (flag) =>
        typeof item?.[flag] === 'boolean' && item[flag] !== data[flag] && !(flag === 'flagged' && isOfThread),
    );
    if (changed.length === 0) continue;
    const flags = Object.fromEntries(changed.map((flag) => [flag, item?.[flag]]));
    store.dispatch(
      util.updateQueryData('getMessage', { mailbox, id }, (message) => void Object.assign(message, flags)),
    );
  }
}
