import { mailboxApi } from '@/api/layers/mailboxApi';
import { messageApi } from '@/api/layers/messageApi';
import type { StoreAccess } from '@/app/storeState';
import { selectCurrentListQuery } from '@/mail/store/messageListSelectors';

/** A burst of events costs one reading of the folders, this long after the last one. */
const FOLDER_REFRESH_DELAY_MS = 400;

export interface MailRefresh {
  scheduleMailboxRefresh: () => void;
  refreshMailboxesNow: () => void;
  refreshCurrentList: () => void;
  /** Nothing is read any more. */
  cancel: () => void;
}

/** What live mail reads anew when an event cannot be applied by itself. */
export function createMailRefresh({ dispatch, getState }: StoreAccess): MailRefresh {
  let isCancelled = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isListUnderWay = false;
  let isListAwaited = false;

  const refreshMailboxesNow = () => {
    clearTimeout(timer);
    if (!isCancelled) dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  };

  /** However many events ask meanwhile, one reading follows the one that is under way. */
  const refreshCurrentList = async () => {
    isListAwaited = true;
    if (isListUnderWay) return;
    isListUnderWay = true;
    while (isListAwaited && !isCancelled) {
      isListAwaited = false;
      const state = getState();
      const mailbox = state.mailbox.selected?.id;
      if (!mailbox) break;
      const request = { mailbox, params: selectCurrentListQuery(state), keepsOlderRows: true };
      await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
    }
    isListUnderWay = false;
  };

  return {
    refreshMailboxesNow,
    refreshCurrentList: () => void refreshCurrentList(),
    scheduleMailboxRefresh: () => {
      clearTimeout(timer);
      timer = setTimeout(refreshMailboxesNow, FOLDER_REFRESH_DELAY_MS);
    },
    cancel: () => {
      isCancelled = true;
      clearTimeout(timer);
    },
  };
}
