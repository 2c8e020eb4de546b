/*
 * Adds to `messageQueries` the requests that reread a list or change mail, and exports the hooks.
 * An answered refresh either extends the list on screen or renews its beginning, and the outcome
 * is also handed to the cached lists. Search only raises and lowers the `isValidating` flag that
 * refresh uses too, and leaves its rows to the caller. Moving, updating and deleting send a
 * request but touch no listed rows here.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { AUTH_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import { MESSAGE_URL, THREADS_URL } from '@/api/endpoints';
import { getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import type { MailboxMessagesPage } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { ListRequest } from './cachedMail';
import { syncCurrentListToCache, syncMessageMetadataFromListItems } from './messageCacheSync';
import { appendNextPage, buildMessageListQueryString, keepLoadedRows, replaceFirstPage } from './messageList';
import { isListOnScreen } from './messageListSelectors';
import { type PageRequest, requestMessagesPage } from './messagePages';
import { endStaleness, messageQueries, storeFirstPage } from './messageQueries';
import { messageActions } from './messageSlice';
import type { MessageMoveRequest, MessageUpdateRequest, ThreadDeleteRequest } from './types';

/**
 * `isCursorPagination` decides first: with it, the two options that keep rows are ignored. Of
 * those two, `preserveLoadedResults` wins. An absent `isValidating` counts as true.
 */
interface RefreshRequest extends PageRequest {
  isValidating?: boolean;
  /** The page continues the list on screen; `params` holds the cursor. */
  isCursorPagination?: boolean;
  /** Rows on screen stay, also those that the new page lacks. */
  preserveLoadedResults?: boolean;
  /** Rows that were loaded by scrolling stay below the new page, unless the answer already reaches as far. */
  keepsOlderRows?: boolean;
}

/** All requests for messages and threads. */
export const messageApi = messageQueries.injectEndpoints({
  endpoints: (build) => ({
    refreshMessages: build.mutation<MailboxMessagesPage, RefreshRequest>({
      queryFn: requestMessagesPage,
      onQueryStarted: async (request, api) => {
        const store = getStoreAccess(api);
        // Taken before the wait, so that the guard stands for the account that asked. An answer
        // that arrives after a switch must not reach the lists of the next account.
        const guard = guardAccount(store.getState);
        if (request.isValidating ?? true) store.dispatch(messageActions.setIsValidating(true));
        // Turns a rejection into null, so that the steps below also run after a failure and the
        // flag doesn't stay raised.
        const page = await api.queryFulfilled.then(
          ({ data }) => data,
          ({ error }) => {
            if (guard.isCurrent()) console.error('[refreshMessages] failed', error);
            return null;
          },
        );
        if (page && guard.isCurrent()) {
          if (request.isCursorPagination) continueList(store, request, page);
          else refreshList(store, request, page);
        }
        store.dispatch(messageActions.setIsValidating(false));
      },
    }),
    searchMessages: build.mutation<MailboxMessagesPage, PageRequest & { isValidating?: boolean }>({
      queryFn: requestMessagesPage,
      // Success and failure end alike here: the rejection is swallowed only so that the flag is
      // lowered again.
      onQueryStarted: async ({ isValidating = true }, { dispatch, queryFulfilled }) => {
        if (!isValidating) return;
        dispatch(messageActions.setIsValidating(true));
        await queryFulfilled.catch(() => null);
        dispatch(messageActions.setIsValidating(false));
      },
    }),
    /** `owner`: the account that sends it, also when another one is on screen by then. */
    moveMessage: build.mutation<{ success: boolean }, MessageMoveRequest & { owner?: string | null }>({
      // `owner` is taken out of the body and travels as a header; null becomes undefined there.
      query: ({ owner, ...body }) => ({
        url: MESSAGE_URL.MOVE_MESSAGES,
        method: 'PUT',
        body,
        headers: { [AUTH_HEADER_ACTIVE_USER_ID]: owner ?? undefined },
      }),
    }),
    /** With `isRefresh` the folders' counters are read anew as well. */
    updateMessages: build.mutation<{ success: boolean }, MessageUpdateRequest & { isRefresh?: boolean }>({
      // `isRefresh` steers only this client and is kept out of the body.
      query: ({ isRefresh: _, ...body }) => ({ url: MESSAGE_URL.UPDATE_MESSAGES, method: 'PATCH', body }),
      onQueryStarted: ({ isRefresh }, { dispatch }) => {
        // With `track: false` the store keeps no entry for the result, which nothing here reads.
        if (isRefresh) dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
      },
    }),
    deleteMessage: build.mutation<unknown, { mailbox: string; message: number }>({
      query: ({ mailbox, message }) => ({
        url: MESSAGE_URL.DELETE_MESSAGE(mailbox, message),
        method: 'DELETE',
        answer: 'status',
      }),
    }),
    deleteThreads: build.mutation<unknown, ThreadDeleteRequest>({
      query: (body) => ({ url: THREADS_URL.DELETE_THREADS, method: 'DELETE', answer: 'status', body }),
    }),
    deleteDrafts: build.mutation<unknown, { mailbox: string; draftIds: number[] }>({
      query: ({ mailbox, draftIds }) => ({
        url: MESSAGE_URL.DELETE_DRAFTS(mailbox),
        method: 'DELETE',
        answer: 'status',
        body: { draftIds },
      }),
    }),
    getPasswordEncryptedContent: build.mutation<{ content: string }, string>({
      query: (key) => MESSAGE_URL.GET_ENCRYPTED_CONTENT(key),
    }),
  }),
});

/** Appends the next page only if the list is still the one that asked: same folder, query and cursor. */
function continueList(store: StoreAccess, { mailbox, params }: ListRequest, page: MailboxMessagesPage): void {
  const { message, mailbox: folders, alias } = store.getState();
  const { data, dataMailboxId, filter } = message;
  // Built from the cursor the list holds now. With no filter, no alias and cursor C this is
  // "?cursor=C". Once a page is appended the list carries that page's cursor, so a second answer
  // to the old one no longer matches and is dropped.
  const awaited = buildMessageListQueryString(filter, alias.selected?.id, { cursor: data.nextCursor });
  // The selected folder and the folder whose rows are held are separate values, so both must match
  // before rows are joined.
  if (folders.selected?.id !== mailbox || dataMailboxId !== mailbox || params !== awaited) return;
  store.dispatch(messageActions.setDataForMailbox({ data: appendNextPage(data, page), mailboxId: mailbox }));
  // Reads the list from the store again, so it must follow the dispatch above.
  syncCurrentListToCache(store);
}

/**
 * Chooses what a reread first page becomes. The list on screen may keep rows that the page lacks;
 * for a list that is off screen the page itself goes to the cache.
 */
function refreshList(store: StoreAccess, request: RefreshRequest, page: MailboxMessagesPage): void {
  const { mailbox, params = '', preserveLoadedResults, keepsOlderRows } = request;
  const state = store.getState();
  const isOnScreen = isListOnScreen(state, mailbox, params);
  const loaded = state.message.data;
  let result = page;
  // Rows of another folder may still be held right after a change of folder, and must not be mixed
  // with this page.
  if (isOnScreen && state.message.dataMailboxId === mailbox) {
    // The loaded rows plus those that have arrived since. With 60 loaded and a total that rose
    // from 200 to 203 this is 63: a page of 50 rows gets the older ones below it, one of 63 is
    // taken as it is. A total that fell adds nothing.
    const rowsNow = loaded.results.length + Math.max(0, page.total - loaded.total);
    if (preserveLoadedResults) result = keepLoadedRows(loaded, page);
    else if (keepsOlderRows && page.results.length < rowsNow) result = replaceFirstPage(loaded, page);
  }
  if (isOnScreen) {
    store.dispatch(messageActions.setDataForMailbox({ data: result, mailboxId: mailbox }));
    endStaleness(store, request);
  }
  storeFirstPage(store, request, page, result);
  // Takes the rows of the answer, not `result`: rows kept from the old list could carry outdated
  // flags into the cached messages.
  syncMessageMetadataFromListItems(store, page.results);
}

export const {
  useGetMessagesQuery,
  useGetMessageQuery,
  useLazyGetMessageQuery,
  useCreateDraftQuery,
  useGetThreadsQuery,
  useGetThreadMetaQuery,
  useLazyGetThreadMetaQuery,
  useGetAttachmentQuery,
  useGetTemplateBodyQuery,
  useRefreshMessagesMutation,
  useSearchMessagesMutation,
  useMoveMessageMutation,
  useUpdateMessagesMutation,
  useDeleteMessageMutation,
  useDeleteThreadsMutation,
  useDeleteDraftsMutation,
  useGetPasswordEncryptedContentMutation,
} = messageApi;
