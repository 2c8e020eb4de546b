import { hasRenderableMessageBody } from '@/mail/bodies/messageBody';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import type { EncryptedContentRef, FullMessage } from '@/mail/records';
import { runWhenIdle } from '@/platform/idle';
import type { AppDispatch, StoreState } from '@/store/state';
import { isExpiredEncryptionMessage } from '@/ui/dates';
import { messageApi } from '../messageApi';
import { getMessageKey } from '../messageList';
import { selectAsListed } from '../messageListSelectors';
import type { MessageRequest } from '../messageQueries';

/** Reads messages before the user opens them: from the device if they are stored there, else from the service. */

export interface PrefetchItem {
  /** The message id as text. */
  id: string;
  mailboxId: string;
  isRead?: boolean;
  encrypted?: boolean;
  encryptionType?: string | null;
  encryptedContent?: EncryptedContentRef;
}

/** Prefetching waits until the list has stopped changing. */
const START_DELAY_MS = 450;

const requestsUnderWay = new Set<string>();
const hydratedUsers = new Set<string>();

/** Called before another account comes on screen, which empties the request cache. */
export function forgetPrefetching(): void {
  requestsUnderWay.clear();
  hydratedUsers.clear();
}

/** The request for the message's body; null if it is encrypted, deleted or a draft. */
export function toMessageRequest(
  item: PrefetchItem | null | undefined,
  isDraftsFolder: boolean,
): MessageRequest | null {
  if (!item?.mailboxId || isDraftsFolder || item.encrypted || item.encryptionType) return null;
  const expiredAt = item.encryptedContent?.expiredAt;
  if (expiredAt && isExpiredEncryptionMessage(expiredAt)) return null;
  const id = Number.parseInt(item.id, 10);
  return Number.isNaN(id) ? null : { mailbox: item.mailboxId, id };
}

/** Unread mail is opened first. */
export function pickInitialItems<Item extends PrefetchItem>(
  emails: readonly Item[],
  limit: number,
  isDraftsFolder: boolean,
): Item[] {
  return emails
    .filter((item) => toMessageRequest(item, isDraftsFolder))
    .sort((a, b) => Number(a.isRead ?? false) - Number(b.isRead ?? false))
    .slice(0, limit);
}

/** Puts stored messages into the request cache. */
const putMessages =
  (messages: readonly FullMessage[]) =>
  (dispatch: AppDispatch, getState: () => StoreState): void => {
    const entries = messages.map((message) => ({
      endpointName: 'getMessage' as const,
      arg: { mailbox: message.mailbox, id: message.id },
      value: selectAsListed(getState(), message),
    }));
    if (entries.length > 0) dispatch(messageApi.util.upsertQueryEntries(entries));
  };

/** Runs once per account: the request cache is emptied when another one comes on screen. */
export const hydrateMessageBodies =
  (userId: string) => (dispatch: AppDispatch, getState: () => StoreState) => {
    if (hydratedUsers.has(userId)) return;
    hydratedUsers.add(userId);
    const { select } = messageApi.endpoints.getMessage;
    const isUnknown = ({ mailbox, id }: FullMessage) => !select({ mailbox, id })(getState()).data;
    dispatch(putMessages(messageBodyCache.hydrate(userId).filter(isUnknown)));
  };

export const prefetchMessage =
  (request: MessageRequest, userId: string) =>
  async (dispatch: AppDispatch, getState: () => StoreState): Promise<void> => {
    const key = getMessageKey(request.mailbox, request.id);
    const { getMessage } = messageApi.endpoints;
    const cached = getMessage.select(request)(getState());
    if (requestsUnderWay.has(key) || cached.isLoading || hasRenderableMessageBody(cached.data)) return;

    const stored = messageBodyCache.get(userId, request.mailbox, request.id);
    if (stored) {
      dispatch(putMessages([stored]));
      return;
    }
    requestsUnderWay.add(key);
    await dispatch(getMessage.initiate(request, { subscribe: false }));
    requestsUnderWay.delete(key);
  };

/**
 * Reads the items while the application is idle, one after another or a few at a time. Returns a function that stops
 * it.
 */
export function startPrefetching<Item>(
  items: readonly Item[],
  concurrency: number,
  prefetch: (item: Item) => Promise<void>,
): () => void {
  let isCancelled = false;
  let next = 0;
  const work = async () => {
    while (!isCancelled && next < items.length) await prefetch(items[next++]!);
  };
  let cancelWait = () => {};
  const timer = setTimeout(() => {
    cancelWait = runWhenIdle(() => {
      const workers = Math.min(Math.max(1, concurrency), items.length);
      for (let worker = 0; worker < workers; worker += 1) void work();
    });
  }, START_DELAY_MS);
  return () => {
    isCancelled = true;
    clearTimeout(timer);
    cancelWait();
  };
}
