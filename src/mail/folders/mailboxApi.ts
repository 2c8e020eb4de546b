import { createApi } from '@reduxjs/toolkit/query/react';
import { userSelectors } from '@/accounts/userSelectors';
import { MAILBOX_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import { mustRead, record } from '@/mail/records/readers';
import { createListeners } from '@/platform/listeners';
import type { StoreAccess, StoreState } from '@/store/state';
import { folderColdStartCache } from './folderColdStartCache';
import { findMailboxByType, formatMailboxes } from './folderModel';
import { applyMailboxPositions, buildMailboxPositions } from './folderOrder';
import { mailboxActions } from './mailboxSlice';
import { readFolders } from './readFolders';
import type { MailboxRecord } from './types';

const FAILURE = '[Folders] Something could not follow the folders:';
const selectionLost = createListeners<[store: StoreAccess]>(FAILURE);
const unseenChanged = createListeners<[store: StoreAccess, mailboxId: string]>(FAILURE);

/** The selected folder is gone; another one is about to be selected. */
export const onSelectionLost = selectionLost.listen;

/** The folder on screen has more or fewer unread messages than its list shows. */
export const onUnseenChanged = unseenChanged.listen;

interface FolderListAnswer {
  results: MailboxRecord[];
}

const DRAWN = ['id', 'name', 'path', 'total', 'unseen', 'isOwn'] as const;
const isDrawnAlike = (a: MailboxRecord, b: MailboxRecord) => DRAWN.every((field) => a[field] === b[field]);

const expectFolders = mustRead(record<FolderListAnswer>({ results: readFolders }, ['results']));

/** Folders that look the same keep their objects, so that React draws only changed ones. */
function reuseFolders(known: MailboxRecord[], fresh: MailboxRecord[]): MailboxRecord[] {
  const knownById = new Map(known.map((folder) => [folder.id, folder]));
  const folders = fresh.map((folder) => {
    const before = knownById.get(folder.id);
    return before && isDrawnAlike(before, folder) ? before : folder;
  });
  const isUnchanged =
    folders.length === known.length && folders.every((folder, index) => folder === known[index]);
  return isUnchanged ? known : folders;
}

/** Names and orders the service's folders, and stores them for the next start. */
function shapeFolders(state: StoreState, results: MailboxRecord[]): MailboxRecord[] {
  const { user, mailbox } = state;
  // The profile holds the order. Until it has arrived, the order on screen counts.
  const positions = user.data ? user.data.mailboxPositions : buildMailboxPositions(mailbox.data);
  const folders = reuseFolders(mailbox.data, applyMailboxPositions(formatMailboxes(results), positions));
  const userId = userSelectors.getMailOwnerId(state);
  if (userId) folderColdStartCache.putMailboxes(userId, folders);
  return folders;
}

/**
 * Stores a new list of folders. The selected folder changes only if none was selected or it is gone: a list that
 * arrives while the user reads must not change the folder.
 */
function receiveFolders(store: StoreAccess, results: MailboxRecord[], requestedId = ''): void {
  const state = store.getState();
  const { selected, data } = state.mailbox;
  const folders = shapeFolders(state, results);
  const find = (id: string) => folders.find((folder) => folder.id === id);
  const next = (selected ? find(selected.id) : find(requestedId)) ?? findMailboxByType(folders, 'inbox');
  if (selected && next?.id !== selected.id) selectionLost.announce(store);
  if (next && !(selected && isDrawnAlike(next, selected))) store.dispatch(mailboxActions.setSelected(next));
  store.dispatch(mailboxActions.setData(folders));

  const before = data.find(({ id }) => id === requestedId);
  if (before && next?.id === requestedId && next.unseen !== before.unseen) {
    unseenChanged.announce(store, requestedId);
  }
}

/** Numbers the readings, so that an older answer doesn't replace a newer one. */
let begun = 0;
let shown = 0;

/**
 * Called when a reading begins. Returns the receiver of its answer, which ignores it if a later reading was faster.
 */
function awaitFolders() {
  begun += 1;
  const reading = begun;
  return receiveAnswer(({ results }: FolderListAnswer, store, folder: { mailbox: string } | undefined) => {
    if (reading < shown) return;
    shown = reading;
    receiveFolders(store, results, folder?.mailbox);
  });
}

export const mailboxApi = createApi({
  reducerPath: 'mailboxApi',
  baseQuery: createApiBaseQuery,
  tagTypes: ['Messages', 'Mailboxes'],
  endpoints: (build) => ({
    /** One entry for all subscribers; `mailbox` is the folder that the subscriber shows, or empty. */
    getMailboxes: build.query<FolderListAnswer, { mailbox: string }>({
      query: () => MAILBOX_URL.GET_MAILBOXES,
      transformResponse: expectFolders,
      serializeQueryArgs: ({ endpointName }) => endpointName,
      providesTags: ['Mailboxes'],
      extraOptions: { maxRetries: 2 },
      onQueryStarted: async (folder, api) => {
        await awaitFolders()(folder, api);
        api.dispatch(mailboxActions.setIsLoading(false));
      },
    }),
    refreshMailboxes: build.mutation<FolderListAnswer, void>({
      query: () => MAILBOX_URL.GET_MAILBOXES,
      transformResponse: expectFolders,
      onQueryStarted: async (_arg, api) => {
        api.dispatch(mailboxActions.setIsValidating(true));
        await awaitFolders()(undefined, api);
        api.dispatch(mailboxActions.setIsValidating(false));
      },
    }),
    createMailbox: build.mutation<{ success: boolean; id: string }, { path: string }>({
      query: (body) => ({ url: MAILBOX_URL.CREATE_MAILBOX, method: 'POST', body }),
      invalidatesTags: ['Mailboxes'],
    }),
    updateMailbox: build.mutation<unknown, { mailbox: string; data: { path: string } }>({
      query: ({ mailbox, data }) => ({
        url: MAILBOX_URL.UPDATE_MAILBOX(mailbox),
        method: 'PATCH',
        answer: 'status',
        body: data,
      }),
      invalidatesTags: ['Mailboxes'],
    }),
    /** Mail inside needs a folder to move to; without one the service refuses. */
    deleteMailbox: build.mutation<unknown, { id: string; moveTo?: string }>({
      query: ({ id, moveTo }) => ({
        url: MAILBOX_URL.DELETE_MAILBOX(id),
        method: 'DELETE',
        answer: 'status',
        params: { moveTo: moveTo || undefined },
      }),
      invalidatesTags: ['Mailboxes'],
    }),
  }),
});

export const {
  useGetMailboxesQuery,
  useRefreshMailboxesMutation,
  useCreateMailboxMutation,
  useUpdateMailboxMutation,
  useDeleteMailboxMutation,
} = mailboxApi;
