import type { MessageRow } from '@/mail/lists/types';
import type { StoreState } from '@/store/state';
import { messageApi } from '../../lists/messageApi';

/** What a page knows of its folder's first page in the request cache. */
export interface PreviewCacheSnapshot {
  messages: MessageRow[] | undefined;
  status: 'uninitialized' | 'pending' | 'fulfilled' | 'rejected';
  total: number;
}

export function readPreview(state: StoreState, mailbox: string, params: string): PreviewCacheSnapshot {
  const entry = messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params })(state);
  return { messages: entry.data?.results, status: entry.status, total: entry.data?.total ?? 0 };
}

const isSamePreview = (a: PreviewCacheSnapshot, b: PreviewCacheSnapshot) =>
  a.messages === b.messages && a.status === b.status && a.total === b.total;

export type Previews = ReadonlyMap<string, PreviewCacheSnapshot>;

/** A folder whose page is as it was keeps its snapshot, so that nothing of it is drawn again. */
export function readPreviews(
  state: StoreState,
  mailboxIds: readonly string[],
  params: string,
  before: Previews,
): Previews {
  return new Map(
    mailboxIds.map((id) => {
      const preview = readPreview(state, id, params);
      const known = before.get(id);
      return [id, known && isSamePreview(known, preview) ? known : preview];
    }),
  );
}
