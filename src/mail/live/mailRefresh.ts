import type { MailboxRecord } from '@/mail/folders/types';
import { getElapsed } from '@/platform/clock';
import type { StoreAccess } from '@/store/state';
import { mailboxApi } from '../folders/mailboxApi';
import { isFolderBeingRead, whenListsAreRead } from '../lists/listReadings';
import { messageApi } from '../lists/messageApi';
import { selectAllMailQuery, selectCurrentListQuery } from '../lists/messageListSelectors';
import { getCachedLists, persistFolderPreview } from '../lists/messagePages';
import { messageActions } from '../lists/messageSlice';
import { refreshCachedFolder, refreshListsBehind } from './listsBehind';
import { createReading } from './reading';

/** A burst of events costs one reading of the folders, this long after the last one. */
const FOLDER_REFRESH_DELAY_MS = 400;
/** Nothing is asked for twice because the connection took a moment longer than the mail. */
const START_MS = 2000;
/** So long after the start the folders' counters tell whether anything came in that moment. */
const PROOF_DELAY_MS = 5000;

export interface MailRefresh {
  scheduleMailboxRefresh: () => void;
  refreshCurrentList: () => void;
  /** After events that nobody heard: also what was scrolled to may have changed. */
  refreshWholeList: () => void;
  /** Nobody can say what has changed. */
  refreshEverything: () => void;
  /** After the first connection: what was read long before it may have changed since. */
  refreshAfterStart: () => void;
  /** Nothing is read any more. */
  cancel: () => void;
}

/** Folders that are not on screen are read again when they are next shown. */
export function markOtherFoldersStale({ dispatch, getState }: StoreAccess): void {
  const state = getState();
  const cached = getCachedLists(state).map(({ originalArgs }) => originalArgs.mailbox);
  dispatch(messageActions.markMailboxesStale(cached.filter((id) => id !== state.mailbox.selected?.id)));
}

/** What live mail reads anew when an event cannot be applied by itself. What can't be read is asked for until it can. */
export function createMailRefresh(store: StoreAccess): MailRefresh {
  const { dispatch, getState } = store;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isWholeListAwaited = false;
  /** The folders on screen when somebody asked for their list. */
  const awaited = new Set<string>();
  /** What came between the first reading and the connection was told to nobody. */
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
    // Where the user has gone on, the folder is read when it is next shown.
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
    if (!error && (await refreshListsBehind(store))) return true;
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
      // What is on its way already may be older than the doubt, and comes later than the new list.
      void whenListsAreRead()?.then(refreshWholeList);
      refreshWholeList();
      // The open one is read at once, others when they are next opened.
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
  // What the device kept is no word of the service.
  return isNew(page) && !state.message.staleMailboxIds.includes(mailbox);
}

const areFoldersNew = (getState: StoreAccess['getState']) =>
  isNew(mailboxApi.endpoints.getMailboxes.select({ mailbox: '' })(getState()));

/** Mail that was deleted must not be there again for a moment when the application starts. */
function keepListForNextStart({ getState }: StoreAccess): void {
  const state = getState();
  const { data, dataMailboxId } = state.message;
  if (!dataMailboxId || dataMailboxId !== state.mailbox.selected?.id) return;
  persistFolderPreview(state, { mailbox: dataMailboxId, params: selectCurrentListQuery(state) }, data);
}
