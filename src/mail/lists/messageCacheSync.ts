import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { getCachedMessages } from './cachedMessages';
import { getMessageKey } from './messageList';
import { selectCurrentListQuery } from './messageListSelectors';
import { type CachedList, getCachedLists } from './messagePages';
import { messageQueries } from './messageQueries';
import { areMessageListsEquivalent } from './rowSignature';

/** Keeps all cached answers to one query alike, and the open messages like their rows. */

const { util } = messageQueries;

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

const SHARED_FLAGS = ['seen', 'flagged', 'answered', 'forwarded'] as const;

type ListedFlags = Pick<MessageRow, 'mailbox' | 'id' | 'threadSize' | (typeof SHARED_FLAGS)[number]>;

/** Values that a list knows become those of the messages that are open or were read. The star of a row is its whole thread's. */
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
