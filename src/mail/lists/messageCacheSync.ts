import type { FullMessage, MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { AppThunk, StoreAccess } from '@/store/state';
import { type CachedList, type CachedMail, getCachedMail, type ListRequest } from './cachedMail';
import { messageLayer } from './messageLayer';
import { getMessageKey, isSameList } from './messageList';
import { selectCurrentListQuery } from './messageListSelectors';
import { areMessageListsEquivalent } from './rowSignature';

/** What becomes of cached mail. A kind that isn't named stays as it is. */
interface CachedMailChange {
  list?: (list: CachedList) => MailboxMessagesPage;
  thread?: (rows: MessageRow[], threadId: string) => MessageRow[];
  message?: (message: FullMessage) => FullMessage;
}

type Request = [endpointName: CachedMail['endpointName'], request: CachedMail['originalArgs']];

/** The layer's own type doesn't know the requests that are added to it. */
const cache = messageLayer.util as unknown as {
  updateQueryData: (
    ...update: [...Request, getValue: () => CachedMail['data'], updatesTags: boolean]
  ) => AppThunk<unknown>;
  removeQueryData: (...removal: [...Request, { onlyIfUnused: boolean }]) => AppThunk<unknown>;
};

function changeEntry(entry: CachedMail, change: CachedMailChange): CachedMail['data'] {
  if (entry.endpointName === 'getMessage') return change.message?.(entry.data) ?? entry.data;
  if (entry.endpointName !== 'getThreads') return change.list?.(entry) ?? entry.data;
  const { data, originalArgs } = entry;
  const results = change.thread?.(data.results, originalArgs.threadId) ?? data.results;
  return isSameList(results, data.results) ? data : { ...data, results };
}

/**
 * Visits every cached list, thread and open message. Values are replaced as a whole: patches of single rows would copy
 * every row that they move.
 */
export function changeCachedMail({ getState, dispatch }: StoreAccess, change: CachedMailChange): void {
  for (const entry of getCachedMail(getState())) {
    const value = changeEntry(entry, change);
    if (value !== entry.data) {
      dispatch(cache.updateQueryData(entry.endpointName, entry.originalArgs, () => value, false));
    }
  }
}

/** Drops a cached list, unless a screen shows it: the caller refreshes the list on screen. */
export function forgetCachedList(
  { dispatch }: StoreAccess,
  { endpointName, originalArgs }: CachedList,
): void {
  dispatch(cache.removeQueryData(endpointName, originalArgs, { onlyIfUnused: true }));
}

export const isListOf = ({ originalArgs }: CachedList, { mailbox, params = '' }: ListRequest): boolean =>
  originalArgs.mailbox === mailbox && (originalArgs.params ?? '') === params;

/** Gives the page to every cached list of this folder and query. */
export function syncMailboxListToCache(
  store: StoreAccess,
  mailbox: string,
  params: string,
  page: MailboxMessagesPage,
): void {
  changeCachedMail(store, {
    list(list) {
      const { data } = list;
      if (!isListOf(list, { mailbox, params })) return data;
      const isAlike = areMessageListsEquivalent(data.results, page.results);
      const isUnchanged =
        isAlike &&
        data.total === page.total &&
        data.nextCursor === page.nextCursor &&
        data.prevCursor === page.prevCursor;
      return isUnchanged ? data : { ...data, ...page, results: isAlike ? data.results : page.results };
    },
  });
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
  changeCachedMail(store, {
    message(message) {
      const item = listed.get(getMessageKey(message.mailbox, message.id));
      const isOfThread = (item?.threadSize ?? 1) > 1;
      const changed = SHARED_FLAGS.filter(
        (flag) =>
          typeof item?.[flag] === 'boolean' &&
          item[flag] !== message[flag] &&
          !(flag === 'flagged' && isOfThread),
      );
      if (changed.length === 0) return message;
      return { ...message, ...Object.fromEntries(changed.map((flag) => [flag, item?.[flag]])) };
    },
  });
}
