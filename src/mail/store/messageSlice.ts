/*
 * Holds the message list of one folder with its selection, filter, search results and the folders
 * marked stale. Changes to rows come from two sides, optimistic edits made before the service
 * answers and events that name a folder, and nearly all go through `replaceRows` or `dropRows`.
 * These keep `total` in step with the rows and return the old state when nothing changed, so
 * subscribers that compare by identity stay quiet. Events for a folder other than the current one
 * leave the list alone.
 */
import { createSlice, original, type PayloadAction } from '@reduxjs/toolkit';
import {
  getMessageKey,
  isSameMessage,
  isSameThread,
  mergeMissingMessagesIntoResults,
  passesFilter,
} from './messageList';
import type {
  MailboxMessagesPage,
  MessageFilter,
  MessageRow,
  MessageState,
  RemovedRowSnapshot,
  SelectedMessageRef,
} from './types';

const initialState: MessageState = {
  data: { total: 0, results: [] },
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
   * Compared with the `id` of a row; it names a message only together with `sourceMailbox`.
   */
  sourceUid: number;
  destMailbox: string;
}

/**
 * Lists hold thousands of rows. These reducers work on the plain state, so that no row is wrapped to track
 * its changes, and return the very state that they got when nothing changed.
 */
function onPlainState<Payload>(reduce: (state: MessageState, payload: Payload) => MessageState) {
  return (state: MessageState, action: PayloadAction<Payload>): MessageState =>
    reduce(original(state) ?? state, action.payload);
}

/**
 * Change is detected by identity: `replace` must return the very row it got when there is nothing
 * to change. One needless copy would make the whole list count as changed. Neither the number of
 * rows nor `total` changes here.
 */
function replaceRows(state: MessageState, replace: (row: MessageRow) => MessageRow): MessageState {
  const results = state.data.results.map(replace);
  const isUnchanged = results.every((row, index) => row === state.data.results[index]);
  return isUnchanged ? state : { ...state, data: { ...state.data, results } };
}

/**
 * Rows and selection have separate tests, and without the third argument the selection stays as it
 * is. `total` counts all pages, so it falls by the number of rows dropped: with 50 rows loaded of
 * 120, dropping 2 leaves 48 of 118. It stops at zero in case it was lower than the rows in hand.
 */
function dropRows(
  state: MessageState,
  isDropped: (row: MessageRow) => boolean,
  isDeselected: (ref: SelectedMessageRef) => boolean = () => false,
): MessageState {
  const { data, selected } = state;
  const results = data.results.filter((row) => !isDropped(row));
  const stillSelected = selected.filter((ref) => !isDeselected(ref));
  const dropped = data.results.length - results.length;
  // A selected entry may have no row in the list, so the state can change even when no row was
  // dropped.
  if (dropped === 0 && stillSelected.length === selected.length) return state;
  return {
    ...state,
    data: dropped === 0 ? data : { ...data, total: Math.max(0, data.total - dropped), results },
    selected: stillSelected.length === selected.length ? selected : stillSelected,
  };
}

/** Replaces rows, then drops from list and selection those of them that the filter no longer admits. */
function replaceRowsUnderFilter(
  state: MessageState,
  isAffected: (row: MessageRow) => boolean,
  updates: Partial<MessageRow>,
  filter: MessageFilter,
): MessageState {
  const fields = Object.keys(updates) as (keyof MessageRow)[];
  const outside = new Set<string>();
  const replaced = replaceRows(state, (row) => {
    if (!isAffected(row)) return row;
    // A row that already has all the new values keeps its identity, but is still tested against
    // the filter below.
    const next = fields.every((field) => row[field] === updates[field]) ? row : { ...row, ...updates };
    // Collected while the rows are mapped, so the list is walked once for both tasks. The key
    // includes the folder, as ids repeat between folders.
    if (!passesFilter(next, filter)) outside.add(getMessageKey(next.mailbox, next.id));
    return next;
  });
  if (outside.size === 0) return replaced;
  // Rows and selected entries both carry `mailbox` and `id`, so one test serves both.
  const isOutside = ({ mailbox, id }: { mailbox: string; id: number }) =>
    outside.has(getMessageKey(mailbox, id));
  return dropRows(replaced, isOutside, isOutside);
}

/**
 * Leaves the selection untouched, unlike the drops that follow an event.
 */
function dropByIds(state: MessageState, messageIds: number[]): MessageState {
  const ids = new Set(messageIds);
  return dropRows(state, (row) => ids.has(row.id));
}

const messageSlice = createSlice({
  name: 'message',
  initialState,
  reducers: {
    // The plain setters may assign to the draft, as they don't walk the rows of `data`.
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
    // Leaves `dataMailboxId` as it was, so the page must belong to the folder already held. For
    // another folder use `setDataForMailbox`, which changes both in one step.
    setData(state, { payload }: PayloadAction<MailboxMessagesPage>) {
      state.data = payload;
    },
    setDataForMailbox(state, { payload }: PayloadAction<{ data: MailboxMessagesPage; mailboxId: string }>) {
      state.data = payload.data;
      state.dataMailboxId = payload.mailboxId;
    },

    setSelected(state, { payload }: PayloadAction<SelectedMessageRef[]>) {
      state.selected = payload;
    },
    addSelected(state, { payload }: PayloadAction<SelectedMessageRef>) {
      state.selected.push(payload);
    },
    removeSelected(state, { payload }: PayloadAction<Pick<SelectedMessageRef, 'id' | 'mailbox'>>) {
      state.selected = state.selected.filter((ref) => !isSameMessage(ref, payload));
    },

    updateMessage: onPlainState((state, message: MessageRow) =>
      replaceRows(state, (row) => (isSameMessage(row, message) ? message : row)),
    ),

    // The optimistic changes match by id alone: callers pass only rows of the folder that the state holds.
    optimisticUpdateMessageSeen: onPlainState(
      (state, { messageIds, seen }: { messageIds: number[]; seen: boolean }) => {
        const ids = new Set(messageIds);
        // A row without `seen` differs from false and gets an explicit false. The filter isn't
        // applied here, so a row marked read keeps its place in a list of unread mail;
        // `updateMessageFlags` makes that check.
        return replaceRows(state, (row) => (ids.has(row.id) && row.seen !== seen ? { ...row, seen } : row));
      },
    ),
    optimisticUpdateMessageFlagged: onPlainState(
      (state, { messageIds, flagged }: { messageIds: number[]; flagged: boolean }) => {
        const ids = new Set(messageIds);
        return replaceRows(state, (row) =>
          ids.has(row.id) && row.flagged !== flagged ? { ...row, flagged } : row,
        );
      },
    ),
    optimisticRemoveMessages: onPlainState((state, { messageIds }: { messageIds: number[] }) =>
      dropByIds(state, messageIds),
    ),
    optimisticMoveMessages: onPlainState(
      (state, { messageIds }: { messageIds: number[]; fromMailbox: string; toMailbox: string }) =>
        dropByIds(state, messageIds),
    ),
    /** Puts removed rows back to their places, except those that an event or a refresh brought back already. */
    restoreOptimisticMessages: onPlainState((state, { messages }: { messages: RemovedRowSnapshot[] }) => {
      const listed = new Set(state.data.results.map((row) => getMessageKey(row.mailbox, row.id)));
      // Lowest index first, because each insertion shifts the rows after it. If B and C were taken
      // from A B C D, then B at 1 and C at 2 rebuild the list; C first would give A D C and then A
      // B D C. `filter` has made a new array, so sorting leaves the payload alone.
      const missing = messages
        .filter(({ message }) => !listed.has(getMessageKey(message.mailbox, message.id)))
        .sort((a, b) => a.index - b.index);
      if (missing.length === 0) return state;
      const results = [...state.data.results];
      // A negative index would make `splice` count from the end, so it becomes 0. An index past
      // the end appends the row.
      for (const { message, index } of missing) results.splice(Math.max(0, index), 0, message);
      // Adds back only the rows really inserted, the reverse of what `dropRows` took off.
      return { ...state, data: { ...state.data, total: state.data.total + missing.length, results } };
    }),

    updateMessageFlags: onPlainState(
      (
        state,
        payload: {
          updates: Partial<MessageRow>;
          messages: { mailbox: string; uid: number; thread?: string }[];
          currentMailboxId: string | null | undefined;
          filter: MessageFilter;
        },
      ) => {
        const mailbox = payload.currentMailboxId;
        // Without a current folder no reference matches, and the state is returned as it was.
        const uids = new Set(payload.messages.filter((ref) => ref.mailbox === mailbox).map((ref) => ref.uid));
        if (uids.size === 0) return state;
        const isNamed = (row: MessageRow) => row.mailbox === mailbox && uids.has(row.id);
        return replaceRowsUnderFilter(state, isNamed, payload.updates, payload.filter);
      },
    ),
    mergeMissingMessages: onPlainState(
      (
        state,
        payload: {
          /**
           * Merged by `mergeMissingMessagesIntoResults`, while `total` is taken as given and not
           * counted.
           */
          incoming: MessageRow[];
          total: number;
          filter: MessageFilter;
          nextCursor?: string;
          prevCursor?: string;
        },
      ) => {
        const data: MailboxMessagesPage = {
          ...state.data,
          results: mergeMissingMessagesIntoResults(state.data.results, payload.incoming, payload.filter),
          total: payload.total,
        };
        // An empty cursor says that there is no further page; an absent one says nothing.
        if ('nextCursor' in payload) data.nextCursor = payload.nextCursor;
        // The test is for the key, not the value: `prevCursor: undefined` clears the cursor, and a
        // payload without the key keeps the old one.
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
        if (message.mailbox !== currentMailboxId || !passesFilter(message, filter)) return state;
        const { total, results } = state.data;
        // The message itself is looked for before its thread. If rows 5 and 3 share a thread and 3
        // arrives again, searching by thread first would replace row 5 and list 3 twice.
        const replaced =
          results.find((row) => isSameMessage(row, message)) ??
          results.find((row) => isSameThread(row, message));
        // The newcomer goes on top even when it replaces a row further down.
        const next = [message, ...results.filter((row) => row !== replaced)];
        // A total that is no finite number can't be counted up, so the length of the new list
        // stands in.
        const grown = Number.isFinite(total) ? total + 1 : next.length;
        return { ...state, data: { ...state.data, total: replaced ? total : grown, results: next } };
      },
    ),
    moveMessages: onPlainState(
      (state, payload: { messages: MovedMessageRef[]; currentMailboxId: string | null | undefined }) => {
        // Only messages that leave the current folder count. Arrivals are not added here.
        const gone = new Set(
          payload.messages
            .filter(({ sourceMailbox }) => sourceMailbox === payload.currentMailboxId)
            .map(({ sourceMailbox, sourceUid }) => getMessageKey(sourceMailbox, sourceUid)),
        );
        if (gone.size === 0) return state;
        const isGone = ({ mailbox, id }: { mailbox: string; id: number }) =>
          gone.has(getMessageKey(mailbox, id));
        return dropRows(state, isGone, isGone);
      },
    ),
    deleteMessageById: onPlainState(
      (
        state,
        {
          mailbox,
          uid,
          currentMailboxId,
        }: { mailbox: string; uid: number; currentMailboxId?: string | null },
      ) => {
        const isDeleted = (entry: { mailbox: string; id: number }) =>
          entry.mailbox === mailbox && entry.id === uid;
        // Unless the message is listed, `total` and selection stay untouched too. A missing
        // `currentMailboxId` equals no folder, so it changes nothing.
        if (mailbox !== currentMailboxId || !state.data.results.some(isDeleted)) return state;
        return dropRows(state, isDeleted, isDeleted);
      },
    ),
    removeThreads: onPlainState((state, threadIds: string[]) => {
      // Empty ids must go: rows without a thread have `thread` undefined, and an undefined entry
      // in this set would remove them all.
      const threads = new Set<string | undefined>(threadIds.filter(Boolean));
      const isRemoved = ({ thread }: { thread?: string }) => threads.has(thread);
      return dropRows(state, isRemoved, isRemoved);
    }),
    markThreadSeen: onPlainState(
      (state, { threadId, value, filter }: { threadId: string; value: boolean; filter: MessageFilter }) =>
        replaceRowsUnderFilter(
          state,
          (row) => isSameThread(row, { thread: threadId }),
          { seen: value },
          filter,
        ),
    ),

    markMailboxesStale: onPlainState((state, mailboxIds: string[]) => {
      const staleMailboxIds = [...new Set([...state.staleMailboxIds, ...mailboxIds.filter(Boolean)])];
      // Old ids stay and the set drops repeats, so equal length means nothing new: 'a' with 'a'
      // and 'b' added gives two entries, and with 'a' alone still one.
      return staleMailboxIds.length === state.staleMailboxIds.length ? state : { ...state, staleMailboxIds };
    }),
    clearMailboxStale: onPlainState((state, mailboxId: string) =>
      state.staleMailboxIds.includes(mailboxId)
        ? { ...state, staleMailboxIds: state.staleMailboxIds.filter((id) => id !== mailboxId) }
        : state,
    ),

    // Kept apart from `data`: the row changes above don't reach the search results.
    setSearchResults(state, { payload }: PayloadAction<MessageRow[]>) {
      state.searchResults = payload;
    },
    clearSearchResults(state) {
      state.searchResults = [];
    },
    // Resets everything, including filter, selection and stale folders.
    clean: () => initialState,
  },
});

export const messageActions = messageSlice.actions;
export const messageReducer = messageSlice.reducer;
