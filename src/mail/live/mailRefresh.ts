import type { StoreAccess } from '@/store/state';
import { mailboxApi } from '../folders/mailboxApi';
import { messageApi } from '../lists/messageApi';
import { selectCurrentListQuery } from '../lists/messageListSelectors';
import { persistFolderPreview } from '../lists/messagePages';
import { refreshListsBehind } from './listsBehind';

/** A burst of events costs one reading of the folders, this long after the last one. */
const FOLDER_REFRESH_DELAY_MS = 400;

export interface MailRefresh {
  scheduleMailboxRefresh: () => void;
  refreshCurrentList: () => void;
  /** After events that nobody heard: also what was scrolled to may have changed. */
  refreshWholeList: () => void;
  /** Nothing is read any more. */
  cancel: () => void;
}

/** What live mail reads anew when an event cannot be applied by itself. */
export function createMailRefresh(store: StoreAccess): MailRefresh {
  const { dispatch, getState } = store;
  let isCancelled = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isListUnderWay = false;
  let awaited: 'first page' | 'all pages' | null = null;

  const refreshMailboxes = () => {
    keepListForNextStart(store);
    dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  };

  /** However many events ask meanwhile, one reading follows the one that is under way. */
  const readCurrentList = async () => {
    if (isListUnderWay) return;
    isListUnderWay = true;
    while (awaited && !isCancelled) {
      const state = getState();
      const mailbox = state.mailbox.selected?.id;
      if (!mailbox) break;
      const { results, total } = state.message.data;
      const extent = awaited === 'all pages' && { wantedRows: results.length, knownTotal: total };
      awaited = null;
      const params = selectCurrentListQuery(state);
      const request = { mailbox, params, ...extent, keepsOlderRows: true };
      await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
      if (!isCancelled) await refreshListsBehind(store);
    }
    isListUnderWay = false;
  };

  return {
    refreshCurrentList: () => {
      awaited ??= 'first page';
      void readCurrentList();
    },
    refreshWholeList: () => {
      awaited = 'all pages';
      void readCurrentList();
    },
    scheduleMailboxRefresh: () => {
      clearTimeout(timer);
      if (!isCancelled) timer = setTimeout(refreshMailboxes, FOLDER_REFRESH_DELAY_MS);
    },
    cancel: () => {
      isCancelled = true;
      clearTimeout(timer);
    },
  };
}

/** Mail that was deleted must not be there again for a moment when the application starts. */
function keepListForNextStart({ getState }: StoreAccess): void {
  const state = getState();
  const { data, dataMailboxId } = state.message;
  if (!dataMailboxId || dataMailboxId !== state.mailbox.selected?.id) return;
  persistFolderPreview(state, { mailbox: dataMailboxId, params: selectCurrentListQuery(state) }, data);
}
