import { useMemo, useSyncExternalStore } from 'react';
import { useStore } from 'react-redux';
import { messageApi } from '@/mail/lists/messageApi';
import type { MailboxMessagesPage } from '@/mail/records';
import type { Signal } from '@/platform/signal';
import type { StoreState } from '@/store/state';

/**
 * The folder's first page in the request cache. While pages move, changes wait until they rest: drawing a list would
 * make the movement stutter. A page that the cache has dropped stays until there is a new one.
 */
export function useFirstPage(
  mailbox: string,
  params: string,
  isPagerMoving: Pick<Signal<boolean>, 'get' | 'listen'>,
): MailboxMessagesPage | undefined {
  const store = useStore<StoreState>();
  const source = useMemo(() => {
    const select = messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params });
    let page: MailboxMessagesPage | undefined;
    return {
      listen(onChange: () => void) {
        const stops = [store.subscribe(onChange), isPagerMoving.listen(onChange)];
        return () => {
          for (const stop of stops) stop();
        };
      },
      read() {
        if (!page || !isPagerMoving.get()) page = select(store.getState()).data ?? page;
        return page;
      },
    };
  }, [store, mailbox, params, isPagerMoving]);
  return useSyncExternalStore(source.listen, source.read);
}
