import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { ATTACHMENT_URL, MESSAGE_URL, THREADS_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { ApiError } from '@/api/types';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import type { FullMessage, MailboxMessagesPage, MessageRow } from '@/mail/records';
import { flag, mustRead, record, text } from '@/mail/records/readers';
import { readMessage, readThread } from '@/mail/records/readMail';
import { fetchTemplateBody } from '@/mail/systemMessages/fetchTemplateBody';
import { transformTemplateMessage, transformTemplateThreads } from '@/mail/systemMessages/systemMessages';
import { TEMPLATE_BODY_CACHE_TTL_SEC } from '@/mail/systemMessages/templateBody';
import type { StoreAccess } from '@/store/state';
import { getCachedLists, type ListRequest } from './cachedMail';
import {
  changeCachedMail,
  forgetCachedList,
  isListOf,
  syncMessageMetadataFromListItems,
} from './messageCacheSync';
import { messageLayer } from './messageLayer';
import { isSameList, replaceFirstPage } from './messageList';
import { isListOnScreen, selectAsListed } from './messageListSelectors';
import { persistFolderPreview, requestKnownList, requestMessagesPage } from './messagePages';
import { messageActions } from './messageSlice';
import type { ThreadMeta } from './types';
import { getWishedFlags, showWishesInThread } from './wishes';

export interface MessageRequest {
  mailbox: string;
  id: number;
}

/** Key of a message's cache entry and of the tag that reads it again. */
export const getEntryKey = ({ mailbox, id }: MessageRequest) => `${mailbox}-${id}`;

const expectMessage = mustRead(readMessage);

/** The service's thread records misspell this field. */
type ThreadRecord = MessageRow & { encrytionType?: MessageRow['encryptionType'] };

const expectThread = mustRead(readThread);

/** The reading half of the message requests. `messageApi` adds the changing half; all others import that. */
export const messageQueries = messageLayer.injectEndpoints({
  endpoints: (build) => ({
    getMessages: build.query<MailboxMessagesPage, ListRequest & { isValidating?: boolean }>({
      queryFn: (request, api, ...rest) => {
        const state = getStoreAccess(api).getState();
        const isStale = state.message.staleMailboxIds.includes(request.mailbox);
        return (isStale ? requestKnownList : requestMessagesPage)(request, api, ...rest);
      },
      structuralSharing: false,
      // One entry for a folder and query: `isValidating` only says how its answer is shown.
      serializeQueryArgs: ({ queryArgs: { mailbox, params = '' } }) => mailbox + params,
      onQueryStarted: async (request, api) => {
        const store = getStoreAccess(api);
        const guard = guardAccount(store.getState);
        const { isValidating = true } = request;
        if (!store.getState().message.isLoaded) {
          store.dispatch(messageActions.setIsLoading(true));
          store.dispatch(messageActions.setIsLoaded(true));
        }
        if (isValidating) store.dispatch(messageActions.setIsValidating(true));

        const page = await api.queryFulfilled.then(
          ({ data }) => data,
          () => null,
        );
        if (page && guard.isCurrent()) {
          const list = receiveList(store, request, page);
          if (list) endStaleness(store, request);
          storeFirstPage(store, request, page, list ?? page);
        }
        store.dispatch(messageActions.setIsValidating(false));
        store.dispatch(messageActions.setIsLoading(false));
      },
    }),
    /** First pages for the pager. Reading one doesn't change the list on screen. */
    getMailboxMessagesPage: build.query<MailboxMessagesPage, ListRequest>({
      queryFn: requestKnownList,
      structuralSharing: false,
      keepUnusedDataFor: 300,
      onQueryStarted: receiveAnswer((page, { getState }, request) => {
        persistFolderPreview(getState(), request, page);
      }),
    }),
    getMessage: build.query<FullMessage, MessageRequest>({
      query: ({ mailbox, id }) => MESSAGE_URL.GET_MESSAGE(mailbox, id),
      transformResponse: (answer: unknown) => {
        const message = expectMessage(answer);
        return transformTemplateMessage(
          message.encryptionType === 'v2v' ? { ...message, html: [message.text ?? ''] } : message,
        );
      },
      serializeQueryArgs: ({ queryArgs }) => getEntryKey(queryArgs),
      providesTags: (_message, _error, request) => [
        { type: 'Messages', id: getEntryKey(request) },
        'Messages',
      ],
      keepUnusedDataFor: 600,
      onQueryStarted: async (_request, api) => {
        const { getState } = getStoreAccess(api);
        const guard = guardAccount(getState);
        const message = await api.queryFulfilled.then(
          ({ data }) => data,
          () => null,
        );
        if (!message || !guard.isCurrent()) return;
        const state = getState();
        const listed = getWishedFlags({ getState }).showOnMessage(selectAsListed(state, message));
        if (listed !== message) api.updateCachedData(() => listed);
        messageBodyCache.put(userSelectors.getMailOwnerId(state), listed);
      },
    }),
    /** The message exactly as the service has it, for a draft that is opened for writing. */
    createDraft: build.query<FullMessage, MessageRequest>({
      query: ({ mailbox, id }) => MESSAGE_URL.GET_MESSAGE(mailbox, id),
      transformResponse: expectMessage,
    }),
    /** A thread's answer has each message's own flags, which a list doesn't have. Open messages take them over. */
    getThreads: build.query<{ results: MessageRow[] }, { threadId: string }>({
      query: ({ threadId }) => THREADS_URL.GET_THREADS(threadId),
      transformResponse: (answer: unknown) => ({
        results: transformTemplateThreads(expectThread(answer).results as ThreadRecord[]).map(
          ({ encrytionType, ...row }) => ({
            ...row,
            encryptionType: row.encryptionType || encrytionType,
          }),
        ),
      }),
      providesTags: (_answer, _error, { threadId }) => [{ type: 'Threads', id: threadId }, 'Threads'],
      onQueryStarted: async (_request, api) => {
        const store = getStoreAccess(api);
        const answer = await api.queryFulfilled.catch(({ error }) => ({ error: error as Partial<ApiError> }));
        if ('error' in answer) {
          // The thread's last message is gone. Without this an open thread would go on showing it.
          if (answer.error.status === 404) api.updateCachedData(() => ({ results: [] }));
          return;
        }
        const results = showWishesInThread(store, answer.data.results);
        if (!isSameList(results, answer.data.results)) api.updateCachedData(() => ({ results }));
        // In this answer a star belongs to the single message, not to its thread.
        syncMessageMetadataFromListItems(
          store,
          results.map((row) => ({ ...row, threadSize: 1 })),
        );
      },
    }),
    getThreadMeta: build.query<ThreadMeta, string>({
      query: (threadId) => THREADS_URL.GET_THREAD_META(threadId),
      transformResponse: mustRead(record<ThreadMeta>({ id: text, seen: flag, flagged: flag })),
    }),
    getTemplateBody: build.query<string, string>({
      queryFn: async (url) => ({ data: await fetchTemplateBody(url) }),
      keepUnusedDataFor: TEMPLATE_BODY_CACHE_TTL_SEC,
    }),
    getAttachment: build.query<Uint8Array, { mailbox: string; message: number; file: string }>({
      query: ({ mailbox, message, file }) => ({
        url: ATTACHMENT_URL.GET_ATTACHMENT(mailbox, message, file),
        answer: 'bytes',
      }),
      keepUnusedDataFor: 0,
    }),
  }),
});

/** Shows the page if its list is still on screen, and returns the resulting list; null if not. */
function receiveList(
  { getState, dispatch }: StoreAccess,
  { mailbox, params = '', isValidating = true }: ListRequest & { isValidating?: boolean },
  page: MailboxMessagesPage,
): MailboxMessagesPage | null {
  const state = getState();
  if (!isListOnScreen(state, mailbox, params)) return null;
  const { data: shown, dataMailboxId, search, staleMailboxIds } = state.message;
  if (search) dispatch(messageActions.setSearch(''));
  const keepsOlderRows = !isValidating && dataMailboxId === mailbox && !staleMailboxIds.includes(mailbox);
  const data = keepsOlderRows ? replaceFirstPage(shown, page) : page;
  dispatch(messageActions.setDataForMailbox({ data, mailboxId: mailbox }));
  return data;
}

/**
 * The folder's list was read and is no longer old. Its cached lists under other queries are dropped, so that they are
 * read when they are chosen.
 */
export function endStaleness(store: StoreAccess, request: ListRequest): void {
  const { mailbox } = request;
  const state = store.getState();
  if (!state.message.staleMailboxIds.includes(mailbox)) return;
  store.dispatch(messageActions.clearMailboxStale(mailbox));
  for (const list of getCachedLists(state, mailbox)) {
    if (!isListOf(list, request)) forgetCachedList(store, list);
  }
}

/**
 * Stores a first page for the pager, for the next start and in all cached lists of the same query; later pages are
 * ignored. `list` is the page together with the rows below it that were loaded by scrolling.
 */
export function storeFirstPage(
  store: StoreAccess,
  { mailbox, params = '' }: ListRequest,
  page: MailboxMessagesPage,
  list: MailboxMessagesPage = page,
): void {
  if (params.includes('cursor=')) return;
  const { upsertQueryEntries } = messageQueries.util;
  store.dispatch(
    upsertQueryEntries([{ endpointName: 'getMailboxMessagesPage', arg: { mailbox, params }, value: list }]),
  );
  changeCachedMail(store, {
    list: (cached) => (isListOf(cached, { mailbox, params }) ? list : cached.data),
  });
  persistFolderPreview(store.getState(), { mailbox, params }, page);
}
