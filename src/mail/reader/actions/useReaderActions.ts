/*
 * Binds the reader's actions to the store and to the screen's own callbacks. The functions passed
 * in read the store with `getState` when an action runs, so an action sees the folders and rows of
 * that moment without a render.
 */
import { useMemo } from 'react';
import { useStore } from 'react-redux';
import { useMailChanges } from '@/mail/changes/useMailChanges';
import { getCachedMessages } from '@/mail/lists/cachedMail';
import { isSameMessage } from '@/mail/lists/messageList';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { selectHaptics } from '@/ui/hooks/haptics';
import { createReaderActions, type ReaderActions } from './readerActions';

interface ReaderPlace {
  leave: () => void;
  follow: (mailboxId: string) => void;
}

/** Returns the same object on every render. */
export function useReaderActions(place: ReaderPlace): ReaderActions {
  const { getState } = useStore<StoreState>();
  const mail = useMailChanges();
  const leave = useStableCallback(place.leave);
  const follow = useStableCallback(place.follow);
  // A rebuild would also reset the time of the last tap, which `createReaderActions` keeps in its
  // closure; hence the stable `leave` and `follow`.
  return useMemo(
    () =>
      createReaderActions({
        mail,
        getFolders: () => getState().mailbox.data,
        // A message without a thread matches no row, and the action then uses the message itself.
        findListRow: ({ thread, mailbox }) =>
          getState().message.data.results.find(
            (row) => thread && row.thread === thread && row.mailbox === mailbox,
          ),
        getCurrent: (message) =>
          getCachedMessages(getState()).find((cached) => isSameMessage(cached, message)) ?? message,
        getHaptics: () => selectHaptics(getState()),
        leave,
        follow,
      }),
    [mail, getState, leave, follow],
  );
}
