import { guardAccount } from '@/accounts/accountGuard';
import { messageApi } from '@/api/layers/messageApi';
import { getCachedLists } from '@/api/layers/messagePages';
import { syncMailboxListToCache } from '@/api/messageCacheSync';
import type { StoreAccess } from '@/app/storeState';
import {
  appendMessagesPage,
  buildMessageListQueryString,
  MAX_MESSAGE_MOVE_FETCH_PAGES,
  shouldFetchNextMessagesPage,
} from '@/mail/store/messageList';
import {
  isListOnScreen,
  selectAllMailQuery,
  selectCurrentListQuery,
} from '@/mail/store/messageListSelectors';
import { messageActions } from '@/mail/store/messageSlice';
import type { MailboxMessagesPage } from '@/mail/store/types';
import { getAppState } from '@/platform/appState';
import { syncCurrentListToCache } from './listMirror';

/** The list on screen under its own filter and address, up to as many rows as are shown. */
async function fetchCurrentList(
  { dispatch, getState }: StoreAccess,
  mailbox: string,
  wantedRows: number | undefined,
): Promise<MailboxMessagesPage | null> {
  const { message, alias } = getState();
  let gathered: MailboxMessagesPage | null = null;
  for (let pages = 0; pages < MAX_MESSAGE_MOVE_FETCH_PAGES; pages += 1) {
    const cursor = gathered?.nextCursor;
    const params = buildMessageListQueryString(message.filter, alias.selected?.id, { cursor });
    const request = { mailbox, params, isValidating: false };
    const { data } = await dispatch(messageApi.endpoints.searchMessages.initiate(request, { track: false }));
    if (!data) break;
    gathered = gathered ? appendMessagesPage(gathered, data) : data;
    if (!shouldFetchNextMessagesPage(gathered, wantedRows)) break;
  }
  return gathered;
}

/** Brings mail that moved into the folder on screen into its list, where its date puts it. */
async function mergeIntoCurrentList(store: StoreAccess, mailbox: string): Promise<void> {
  const guard = guardAccount(store.getState);
  const shownRows = store.getState().message.data.results.length;
  const params = selectCurrentListQuery(store.getState());
  const page = await fetchCurrentList(store, mailbox, getAppState() === 'active' ? shownRows : undefined);
  if (!page || !guard.isCurrent()) return;

  const state = store.getState();
  if (!isListOnScreen(state, mailbox, params) || state.message.dataMailboxId !== mailbox) {
    store.dispatch(messageActions.markMailboxesStale([mailbox]));
    return;
  }
  const { results: incoming, total, nextCursor, prevCursor } = page;
  // A list that showed rows already knows how it goes on.
  const cursors = shownRows === 0 ? { nextCursor, prevCursor } : {};
  store.dispatch(
    messageActions.mergeMissingMessages({ incoming, total, filter: state.message.filter, ...cursors }),
  );
  syncCurrentListToCache(store);
}

/** The pager shows the mail in its new folder at once; when the folder is opened, it is read again. */
async function refreshCachedFolder(store: StoreAccess, mailbox: string): Promise<void> {
  store.dispatch(messageActions.markMailboxesStale([mailbox]));
  if (getCachedLists(store.getState(), mailbox).length === 0) return;
  const guard = guardAccount(store.getState);
  const params = selectAllMailQuery(store.getState());
  const { data } = await store.dispatch(
    messageApi.endpoints.getMailboxMessagesPage.initiate(
      { mailbox, params },
      { forceRefetch: true, subscribe: false },
    ),
  );
  if (data && guard.isCurrent()) syncMailboxListToCache(store, mailbox, params, data);
}

/**
 * Follows moved mail into its folders, one after the other. A folder that is named again while others are being
 * read is read once more, however many moves there were; one that cannot be read keeps its list.
 */
export function createMoveFollower(store: StoreAccess): (destinations: readonly string[]) => Promise<void> {
  const waiting = new Set<string>();
  let isReading = false;
  return async (destinations) => {
    for (const mailbox of destinations) waiting.add(mailbox);
    if (isReading) return;
    isReading = true;
    for (const mailbox of waiting) {
      waiting.delete(mailbox);
      const isOnScreen = store.getState().mailbox.selected?.id === mailbox;
      await (isOnScreen ? mergeIntoCurrentList(store, mailbox) : refreshCachedFolder(store, mailbox));
    }
    isReading = false;
  };
}
