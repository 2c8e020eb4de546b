import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import { getCachedLists } from '@/mail/lists/cachedMail';
import { messageApi } from '@/mail/lists/messageApi';
import { forgetCachedList, syncMailboxListToCache } from '@/mail/lists/messageCacheSync';
import { selectAllMailQuery, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import type { StoreAccess } from '@/store/state';

/**
 * Reads the whole list of a folder anew where one is cached, so that the pager shows what is there now. False when the
 * service could not be asked.
 */
export async function refreshCachedFolder(store: StoreAccess, mailbox: string): Promise<boolean> {
  if (getCachedLists(store.getState(), mailbox).length === 0) return true;
  const guard = guardAccount(store.getState);
  const params = selectAllMailQuery(store.getState());
  const { getMailboxMessagesPage } = messageApi.endpoints;
  const read = () => store.dispatch(getMailboxMessagesPage.initiate({ mailbox, params }, ASK_SERVICE));
  const { data, isSuccess } = await askAfterChange(guard, read);
  if (isSuccess && guard.isCurrent()) syncMailboxListToCache(store, mailbox, params, data);
  return isSuccess;
}

/**
 * The folder's list on screen was read anew. Reads its unfiltered list too, so that it is there when the user removes the
 * filter; lists under other filters are read when they are chosen. If the user has left the folder meanwhile, it is read
 * when it is shown again. False when the service didn't answer.
 */
export async function refreshListsBehind(store: StoreAccess, mailbox: string): Promise<boolean> {
  const state = store.getState();
  if (state.mailbox.selected?.id !== mailbox) {
    store.dispatch(messageActions.markMailboxesStale([mailbox]));
    return true;
  }
  const shown = selectCurrentListQuery(state);
  const whole = selectAllMailQuery(state);
  for (const list of getCachedLists(state, mailbox)) {
    const { params = '' } = list.originalArgs;
    if (params !== shown && params !== whole) forgetCachedList(store, list);
  }
  return shown === whole || refreshCachedFolder(store, mailbox);
}
