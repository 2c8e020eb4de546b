import { mailboxApi } from '@/mail/folders/mailboxApi';
import type { MailboxRecord } from '@/mail/folders/types';
import { getCachedLists } from '@/mail/lists/cachedMail';
import { isFolderBeingRead, whenListsAreRead } from '@/mail/lists/listReadings';
import { messageApi } from '@/mail/lists/messageApi';
import { selectAllMailQuery, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { persistFolderPreview } from '@/mail/lists/messagePages';
import { messageActions } from '@/mail/lists/messageSlice';
import { getElapsed } from '@/platform/clock';
import type { StoreAccess } from '@/store/state';
import { refreshCachedFolder, refreshListsBehind } from './listsBehind';
import { createReading } from './reading';

/** The folders are read once after a burst of events, this long after the last one. */
const FOLDER_REFRESH_DELAY_MS = 400;
/**
 * When the socket connects within this time after the start, what was read at the start counts as current.
 */
export const START_MS = 2000;
/**
 * This long after the start the folders are read once more. Their counters tell whether a message arrived before the
 * socket was connected.
 */
const PROOF_DELAY_MS = 5000;

export interface MailRefresh {
  scheduleMailboxRefresh: () => void;
  refreshCurrentList: () => void;
  /** After a gap in the events: reads the list as far as it was scrolled. */
  refreshWholeList: () => void;
  /** After a gap whose extent isn't known: reads lists, folders and open threads. */
  refreshEverything: () => void;
  /** After the first connection: mail that was read long before it may have changed. */
  refreshAfterStart: () => void;
  /** Stops all reading. */
  cancel: () => void;
}

/** Folders that are not on screen are read again when they are next shown. */
export function markOtherFoldersStale({ dispatch, getState }: StoreAccess): void {
  const state = getState();
  const cached = getCachedLists(state).map(({ originalArgs }) => originalArgs.mailbox);
  dispatch(messageActions.markMailboxesStale(cached.filter((id) => id !== state.mailbox.selected?.id)));
}

/** Reads from the service what an event alone can't tell. What couldn't be read is tried again until it succeeds. */
export function createMailRefresh(store: StoreAccess): MailRefresh {
  const { dispatch, getState } = store;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isWholeListAwaited = false;
  /** The folders that were on screen when their list was asked for. */
  const awaited = new Set<string>();
  /** No event tells of messages that arrived between the first reading and the connection. */
  let isStartUnproven = false;

  const folders = createReading(async () => {
    keepListForNextStart(store);
    const before = getState().mailbox.data;
    const refresh = mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false });
    if ((await dispatch(refresh)).error) return false;
    if (isStartUnproven) followCounters(before);
    isStartUnproven = false;
    return true;
  });

  const followCounters = (before: readonly MailboxRecord[]) => {
    const { data, selected } = getState().mailbox;
    const changed = data.filter(({ id, total, unseen }) => {
      const known = before.find((folder) => folder.id === id);
      return known && (known.total !== total || known.unseen !== unseen);
    });
    for (const { id } of changed) {
      if (id === selected?.id) refreshCurrentList();
      else {
        dispatch(messageActions.markMailboxesStale([id]));
        void refreshCachedFolder(store, id);
      }
    }
  };

  const list = createReading(async () => {
    const state = getState();
    const mailbox = state.mailbox.selected?.id;
    // A folder that the user has left is read when it is shown again.
    dispatch(messageActions.markMailboxesStale([...awaited].filter((id) => id !== mailbox)));
    awaited.clear();
    if (!mailbox) return true;
    const { results, total } = state.message.data;
    const extent = isWholeListAwaited && { wantedRows: results.length, knownTotal: total, isWhole: true };
    isWholeListAwaited = false;
    const request = { mailbox, params: selectCurrentListQuery(state), ...extent, keepsOlderRows: true };
    const { error } = await dispatch(
      messageApi.endpoints.refreshMessages.initiate(request, { track: false }),
    );
    if (!error && (await refreshListsBehind(store, mailbox))) return true;
    awaited.add(mailbox);
    isWholeListAwaited ||= extent !== false;
    return false;
  });

  const askForFolders = (delayMs: number) => {
    clearTimeout(timer);
    timer = setTimeout(folders.ask, delayMs);
  };

  const refreshCurrentList = () => {
    const { selected } = getState().mailbox;
    if (selected) awaited.add(selected.id);
    list.ask();
  };
  const refreshWholeList = () => {
    isWholeListAwaited = true;
    refreshCurrentList();
  };
  const scheduleMailboxRefresh = () => askForFolders(FOLDER_REFRESH_DELAY_MS);

  return {
    refreshCurrentList,
    refreshWholeList,
    scheduleMailboxRefresh,
    refreshEverything: () => {
      markOtherFoldersStale(store);
      // An answer that is under way may be older than the gap and arrive after the new list.
      void whenListsAreRead()?.then(refreshWholeList);
      refreshWholeList();
      // RTK reads an open thread at once and others when they are opened.
      dispatch(messageApi.util.invalidateTags(['Threads']));
      scheduleMailboxRefresh();
    },
    refreshAfterStart: () => {
      isStartUnproven = isListNew(getState);
      if (!isStartUnproven) refreshCurrentList();
      askForFolders(areFoldersNew(getState) ? PROOF_DELAY_MS : FOLDER_REFRESH_DELAY_MS);
    },
    cancel: () => {
      folders.cancel();
      list.cancel();
      clearTimeout(timer);
    },
  };
}

type Entry = { status: string; fulfilledTimeStamp?: number };

const isNew = ({ status, fulfilledTimeStamp = 0 }: Entry) =>
  status === 'pending' || (status === 'fulfilled' && getElapsed(fulfilledTimeStamp, Date.now()) < START_MS);

function isListNew(getState: StoreAccess['getState']): boolean {
  const state = getState();
  const mailbox = state.mailbox.selected?.id ?? '';
  if (isFolderBeingRead(mailbox)) return true;
  const params = selectAllMailQuery(state);
  const page = messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params })(state);
  // A page from the device's storage proves nothing.
  return isNew(page) && !state.message.staleMailboxIds.includes(mailbox);
}

const areFoldersNew = (getState: StoreAccess['getState']) =>
  isNew(mailboxApi.endpoints.getMailboxes.select({ mailbox: '' })(getState()));

/** Otherwise the next start would show deleted messages for a moment. */
function keepListForNextStart({ getState }: StoreAccess): void {
  const state = getState();
  const { data, dataMailboxId } = state.message;
  if (!dataMailboxId || dataMailboxId !== state.mailbox.selected?.id) return;
  persistFolderPreview(state, { mailbox: dataMailboxId, params: selectCurrentListQuery(state) }, data);
}
