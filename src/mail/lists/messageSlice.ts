/*
 * Keeps the rows on screen together with their folder, the selection, the search, the filter and
 * the folders whose lists are out of date. Plain setters write to the draft that Redux Toolkit
 * supplies, while changes that walk through the rows go through `onPlainState`. Those hand the
 * rows to helpers, which return the object they got when nothing changed, and `setList` and
 * `keepSelected` turn that into an unchanged state. Breaking this identity anywhere on the path
 * would make subscribers see changes that didn't happen.
 */
import { createSlice, original, type PayloadAction } from '@reduxjs/toolkit';
import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import { addMessage, belongsToThreads, dropRows, namesMessage, restoreRows, updateRows } from './listChanges';
import {
  isSameList,
  isSameMessage,
  mergeMissingMessagesIntoResults,
  NO_MESSAGES,
  passesFilter,
} from './messageList';
import type { MessageFilter, MessageState, RemovedRowSnapshot, SelectedMessageRef } from './types';

/**
 * `dataMailboxId` is null until a list is stored for a folder, which tells an unknown list from an
 * empty one.
 */
const initialState: MessageState = {
  data: NO_MESSAGES,
  dataMailboxId: null,
  isLoading: false,
  isValidating: false,
  isLoaded: false,
  search: '',
  selected: [],
  filter: 'all',
  searchResults: [],
  staleMailboxIds: [],
};

/** One entry of a move event. */
export interface MovedMessageRef {
  sourceMailbox: string;
  /**
   * Unique only within `sourceMailbox`, so the two have to be compared together.
   */
  sourceUid: number;
  destMailbox: string;
}

/**
 * Lists hold thousands of rows. These reducers work on the plain state, so that no row is wrapped to track
 * its changes, and return the very state that they got when nothing changed.
 */
function onPlainState<Payload>(reduce: (state: MessageState, payload: Payload) => MessageState) {
  // `original` gives the plain object behind the draft. A reducer wrapped here must therefore not
  // write to its state: it has to build new objects along the path that changes, or return the
  // state itself.
  return (state: MessageState, action: PayloadAction<Payload>): MessageState =>
    reduce(original(state) ?? state, action.payload);
}

function setList(state: MessageState, data: MailboxMessagesPage): MessageState {
  // Compares by reference, so a helper that returns an equal copy would still replace the state.
  return data === state.data ? state : { ...state, data };
}

function keepSelected(state: MessageState, isKept: (ref: SelectedMessageRef) => boolean): MessageState {
  // `every` is true for an empty selection, so that case returns the state without building a new
  // array.
  return state.selected.every(isKept) ? state : { ...state, selected: state.selected.filter(isKept) };
}

/** Removes the rows from the list, the search results and the selection. */
function dropEverywhere(
  state: MessageState,
  isDropped: (entry: { mailbox: string; id: number; thread?: string }) => boolean,
): MessageState {
  // The same test serves rows and references, because both have a mailbox, an id and perhaps a
  // thread. The selection is filtered on the result of the list change, so that both changes end
  // up in one state.
  const listed = keepSelected(setList(state, dropRows(state.data, isDropped)), (ref) => !isDropped(ref));
  // Without this check `filter` would make a new array each time, even when no search result is
  // concerned.
  if (!state.searchResults.some(isDropped)) return listed;
  return { ...listed, searchResults: state.searchResults.filter((row) => !isDropped(row)) };
}

/** The optimistic changes match by id alone: callers pass only rows of the folder that the state holds. */
function hasIdAmong(messageIds: number[]) {
  // A set keeps the lookup cheap when thousands of rows are tested against many ids.
  const ids = new Set(messageIds);
  return (row: MessageRow) => ids.has(row.id);
}

const messageSlice = createSlice({
  name: 'message',
  initialState,
  reducers: {
    setIsLoading(state, { payload }: PayloadAction<boolean>) {
      state.isLoading = payload;
    },
    setIsLoaded(state, { payload }: PayloadAction<boolean>) {
      state.isLoaded = payload;
    },
    setIsValidating(state, { payload }: PayloadAction<boolean>) {
      state.isValidating = payload;
    },
    setSearch(state, { payload }: PayloadAction<string>) {
      state.search = payload;
    },
    setFilter(state, { payload }: PayloadAction<MessageFilter>) {
      state.filter = payload;
    },
    // Leaves `dataMailboxId` as it is, so the new rows have to belong to the folder that is
    // already recorded.
    setData(state, { payload }: PayloadAction<MailboxMessagesPage>) {
      state.data = payload;
    },
    /** Without a folder the list is not known yet. */
    setDataForMailbox(
      state,
      { payload }: PayloadAction<{ data: MailboxMessagesPage; mailboxId: string | null }>,
    ) {
      // Rows and folder change in one action. Stored separately, there would be a moment in which
      // the rows count as those of the wrong folder.
      state.data = payload.data;
      state.dataMailboxId = payload.mailboxId;
    },

    setSelected(state, { payload }: PayloadAction<SelectedMessageRef[]>) {
      state.selected = payload;
    },
    addSelected(state, { payload }: PayloadAction<SelectedMessageRef>) {
      // Doesn't look for duplicates: a reference added twice is in the selection twice, and
      // `removeSelected` takes out both.
      state.selected.push(payload);
    },
    removeSelected(state, { payload }: PayloadAction<Pick<SelectedMessageRef, 'id' | 'mailbox'>>) {
      state.selected = state.selected.filter((ref) => !isSameMessage(ref, payload));
    },

    optimisticRemoveMessages: onPlainState((state, { messageIds }: { messageIds: number[] }) =>
      setList(state, dropRows(state.data, hasIdAmong(messageIds))),
    ),
    restoreOptimisticMessages: onPlainState((state, { messages }: { messages: RemovedRowSnapshot[] }) =>
      setList(state, restoreRows(state.data, messages)),
    ),

    updateMessageFlags: onPlainState(
      (
        state,
        payload: {
          updates: Partial<MessageRow>;
          messages: { mailbox: string; uid: number; thread?: string }[];
          currentMailboxId: string | null | undefined;
          /**
           * The filter comes with the action; `state.filter` isn't consulted here.
           */
          filter: MessageFilter;
        },
      ) => {
        const { updates, messages, currentMailboxId, filter } = payload;
        // Uids repeat between folders, so messages of other folders are left out first. With no
        // current folder nothing is named, and the list stays as it is.
        const named = messages.filter(({ mailbox }) => mailbox === currentMailboxId);
        // Passing the filter lets a row leave as soon as it fails: under `unread`, an update to
        // `seen: true` removes the row and lowers the total.
        return setList(state, updateRows(state.data, namesMessage(named), updates, filter));
      },
    ),
    mergeMissingMessages: onPlainState(
      (
        state,
        payload: {
          incoming: MessageRow[];
          total: number;
          filter: MessageFilter;
          nextCursor?: string;
          prevCursor?: string;
        },
      ) => {
        const { incoming, filter, total } = payload;
        const { results } = state.data;
        // The merge only adds what the list lacks: rows 1 and 3 with an incoming row 2 become 1,
        // 2, 3.
        const merged = mergeMissingMessagesIntoResults(results, incoming, filter);
        // The old array is kept when the merge brought nothing new, so code that watches only the
        // rows sees no change, although the state and `data` are new objects here.
        const data = { ...state.data, results: isSameList(merged, results) ? results : merged, total };
        // An empty cursor says that there is no further page; an absent one says nothing.
        if ('nextCursor' in payload) data.nextCursor = payload.nextCursor;
        if ('prevCursor' in payload) data.prevCursor = payload.prevCursor;
        return { ...state, data };
      },
    ),
    addIncomingMessage: onPlainState(
      (
        state,
        {
          message,
          currentMailboxId,
          filter,
        }: { message: MessageRow; currentMailboxId: string | null | undefined; filter: MessageFilter },
      ) => {
        // A message for another folder must not show up in this list; a missing current folder
        // matches no message.
        if (message.mailbox !== currentMailboxId) return state;
        return setList(state, addMessage(state.data, message, filter));
      },
    ),
    /** Removes messages that were moved, deleted or sent. */
    loseMessages: onPlainState((state, messages: { mailbox: string; uid: number }[]) =>
      dropEverywhere(state, namesMessage(messages)),
    ),
    removeThreads: onPlainState((state, threadIds: string[]) =>
      dropEverywhere(state, belongsToThreads(threadIds)),
    ),
    markThreadSeen: onPlainState(
      (state, { threadId, value, filter }: { threadId: string; value: boolean; filter: MessageFilter }) => {
        // An empty thread id matches no row, so messages without a thread aren't treated as one
        // conversation.
        const isConcerned = belongsToThreads([threadId]);
        const data = updateRows(state.data, isConcerned, { seen: value }, filter);
        return setList(
          state,
          dropRows(data, (row) => isConcerned(row) && !passesFilter(row, filter)),
        );
      },
    ),

    markMailboxesStale: onPlainState((state, mailboxIds: string[]) => {
      // Blank ids are dropped and the set removes repeats while keeping the order: `a, '', a, b`
      // becomes `a, b`. As ids are only added, an equal length on the next line proves that
      // nothing is new.
      const staleMailboxIds = [...new Set([...state.staleMailboxIds, ...mailboxIds.filter(Boolean)])];
      return staleMailboxIds.length === state.staleMailboxIds.length ? state : { ...state, staleMailboxIds };
    }),
    clearMailboxStale: onPlainState((state, mailboxId: string) =>
      state.staleMailboxIds.includes(mailboxId)
        ? { ...state, staleMailboxIds: state.staleMailboxIds.filter((id) => id !== mailboxId) }
        : state,
    ),

    setSearchResults(state, { payload }: PayloadAction<MessageRow[]>) {
      state.searchResults = payload;
    },
    // Returning a value replaces the whole state, so the selection, the search and the stale marks
    // go too.
    clean: () => initialState,
  },
});

export const messageActions = messageSlice.actions;
export const messageReducer = messageSlice.reducer;
