import { guardAccount } from '@/accounts/accountGuard';
import { messageApi } from '@/mail/lists/messageApi';
import { syncCurrentListToCache } from '@/mail/lists/messageCacheSync';
import { isListOnScreen, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import { getAppState } from '@/platform/appState';
import type { StoreAccess } from '@/store/state';
import { refreshCachedFolder, refreshListsBehind } from './listsBehind';

/** Brings mail that moved into the folder on screen into its list, where its date puts it. */
async function mergeIntoCurrentList(
  store: StoreAccess,
  mailbox: string,
  readWholeList: () => void,
): Promise<void> {
  const guard = guardAccount(store.getState);
  const { results, total: knownTotal } = store.getState().message.data;
  const params = selectCurrentListQuery(store.getState());
  // In the foreground the folder is read beyond the list's last row: what has moved may be older.
  const wantedRows = getAppState() === 'active' ? results.length + 1 : undefined;
  const { data: page, error } = await store.dispatch(
    messageApi.endpoints.searchMessages.initiate(
      { mailbox, params, wantedRows, knownTotal, isValidating: false },
      { track: false },
    ),
  );
  if (!guard.isCurrent()) return;
  if (error) return readWholeList();

  const state = store.getState();
  if (!isListOnScreen(state, mailbox, params) || state.message.dataMailboxId !== mailbox) {
    store.dispatch(messageActions.markMailboxesStale([mailbox]));
    return;
  }
  const { data, filter } = state.message;
  const { results: incoming, total } = page;
  const isAsLong = incoming.length >= data.results.length;
  store.dispatch(
    isAsLong
      ? messageActions.setDataForMailbox({ data: page, mailboxId: mailbox })
      : messageActions.mergeMissingMessages({ incoming, total, filter }),
  );
  syncCurrentListToCache(store);
  if (!(await refreshListsBehind(store, mailbox))) readWholeList();
}

/** The pager's cached page shows the messages at once; the folder is read again when it is opened. */
async function mergeIntoCachedFolder(store: StoreAccess, mailbox: string): Promise<void> {
  store.dispatch(messageActions.markMailboxesStale([mailbox]));
  await refreshCachedFolder(store, mailbox);
}

/**
 * Reads the folders that messages have moved to, one after the other. A folder that is named again during a reading is
 * read once more, however many moves there were. A folder that couldn't be read is read when it is shown, and the one on
 * screen with `readWholeList`.
 */
export function createMoveFollower(
  store: StoreAccess,
  readWholeList: () => void,
): (destinations: readonly string[]) => Promise<void> {
  const guard = guardAccount(store.getState);
  const waiting = new Set<string>();
  let isReading = false;
  return async (destinations) => {
    for (const mailbox of destinations) waiting.add(mailbox);
    if (isReading) return;
    isReading = true;
    for (const mailbox of waiting) {
      waiting.delete(mailbox);
      if (!guard.isCurrent()) continue;
      const isOnScreen = store.getState().mailbox.selected?.id === mailbox;
      await (isOnScreen
        ? mergeIntoCurrentList(store, mailbox, readWholeList)
        : mergeIntoCachedFolder(store, mailbox));
    }
    isReading = false;
  };
}
