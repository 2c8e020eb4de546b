import { useMemo, useSyncExternalStore } from 'react';
import { useStore } from 'react-redux';
import { messageApi } from '@/mail/lists/messageApi';
import type { Signal } from '@/platform/signal';
import type { StoreState } from '@/store/state';
import type { PreviewCacheSnapshot } from './pageContent';

/**
 * The folder's first page in the request cache. While pages move, changes wait until they rest: drawing a list would
 * make the movement stutter.
 */
export function useFirstPage(
  mailbox: string,
  params: string,
  isPagerMoving: Pick<Signal<boolean>, 'get' | 'listen'>,
): PreviewCacheSnapshot {
  const store = useStore<StoreState>();
  const source = useMemo(() => {
    const select = messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params });
    let page: PreviewCacheSnapshot | undefined;
    return {
      listen(onChange: () => void) {
        const stops = [store.subscribe(onChange), isPagerMoving.listen(onChange)];
        return () => {
          for (const stop of stops) stop();
        };
      },
      read(): PreviewCacheSnapshot {
        if (page && isPagerMoving.get()) return page;
        const { data, status } = select(store.getState());
        const next = { messages: data?.results, status, total: data?.total ?? 0 };
        const isSame =
          page?.messages === next.messages && page?.status === next.status && page.total === next.total;
        if (!page || !isSame) page = next;
        return page;
      },
    };
  }, [store, mailbox, params, isPagerMoving]);
  return useSyncExternalStore(source.listen, source.read);
}
