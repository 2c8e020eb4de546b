import { createApi } from '@reduxjs/toolkit/query/react';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { ATTACHMENT_URL, MESSAGE_URL, THREADS_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery, getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { FullMessage, MailboxMessagesPage } from '@/mail/records';
import { flag, mustRead, record, text } from '@/mail/records/readers';
import { readMessage } from '@/mail/records/readMail';
import type { StoreAccess } from '@/store/state';
import { messageBodyCache } from '../bodies/messageBodyCache';
import { fetchTemplateBody } from '../systemMessages/fetchTemplateBody';
import { transformTemplateMessage } from '../systemMessages/systemMessages';
import { TEMPLATE_BODY_CACHE_TTL_SEC } from '../systemMessages/templateBody';
import { replaceFirstPage } from './messageList';
import { isListOnScreen, selectAsListed } from './messageListSelectors';
import {
  getCachedLists,
  type ListRequest,
  persistFolderPreview,
  requestKnownList,
  requestMessagesPage,
} from './messagePages';
import { messageActions } from './messageSlice';
import type { ThreadMeta } from './types';
import { getWishedFlags } from './wishes';

export interface MessageRequest {
  mailbox: string;
  id: number;
}

/** Key of a message's cache entry and of the tag that reads it again. */
const getEntryKey = ({ mailbox, id }: MessageRequest) => `${mailbox}-${id}`;

const expectMessage = mustRead(readMessage);

/** The reading half of the message requests. `messageApi` adds the changing half; all others import that. */
export const messageQueries = createApi({
  reducerPath: 'messageApi',
  baseQuery: createApiBaseQuery,
  tagTypes: ['Messages', 'Threads'],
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
export function endStaleness(
  { getState, dispatch }: StoreAccess,
  { mailbox, params = '' }: ListRequest,
): void {
  const state = getState();
  if (!state.message.staleMailboxIds.includes(mailbox)) return;
  dispatch(messageActions.clearMailboxStale(mailbox));
  for (const { endpointName, originalArgs } of getCachedLists(state, mailbox)) {
    if ((originalArgs.params ?? '') === params) continue;
    dispatch(messageQueries.util.removeQueryData(endpointName, originalArgs, { onlyIfUnused: true }));
  }
}

/**
 * Stores a first page for the pager, for the next start and in all cached lists of the same query; later pages are
 * ignored. `list` is the page together with the rows below it that were loaded by scrolling.
 */
export function storeFirstPage(
  { getState, dispatch }: StoreAccess,
  { mailbox, params = '' }: ListRequest,
  page: MailboxMessagesPage,
  list: MailboxMessagesPage = page,
): void {
  if (params.includes('cursor=')) return;
  const { upsertQueryEntries, updateQueryData } = messageQueries.util;
  dispatch(
    upsertQueryEntries([{ endpointName: 'getMailboxMessagesPage', arg: { mailbox, params }, value: list }]),
  );
  for (const { endpointName, originalArgs, data } of getCachedLists(getState(), mailbox)) {
    if (data === list || (originalArgs.params ?? '') !== params) continue;
    dispatch(updateQueryData(endpointName, originalArgs, () => list, false));
  }
  persistFolderPreview(getState(), { mailbox, params }, page);
}
