import { syncMailboxListToCache } from '@/api/messageCacheSync';
import type { StoreAccess } from '@/app/storeState';
import { selectCurrentListQuery } from '@/mail/store/messageListSelectors';

/** What the list on screen became is what its cached entries hold, so that coming back to it shows the same. */
export function syncCurrentListToCache(store: StoreAccess): void {
  const state = store.getState();
  const { data, dataMailboxId } = state.message;
  if (!dataMailboxId || dataMailboxId !== state.mailbox.selected?.id) return;
  const { nextCursor, prevCursor } = data;
  syncMailboxListToCache(store, dataMailboxId, selectCurrentListQuery(state), {
    ...data,
    nextCursor,
    prevCursor,
  });
}
