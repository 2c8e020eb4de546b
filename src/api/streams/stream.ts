import { applyAuthHeaders } from '@/api/pipeline/authHeaders';
import { captureRequestOwner } from '@/api/pipeline/requestOwner';
import { ensureFreshSession } from '@/api/session';
import { AI_BASE_URL } from '@/deployment/environment';
import { httpFetch } from '@/platform/http';
import type { StoreAccess } from '@/store/state';
import { createEventReader } from './eventReader';

/** How a stream ended that its reader didn't end. */
export type StreamEnd =
  /** The service has said everything. */
  | 'over'
  /** No event came for as long as the reader waits. */
  | 'silent'
  /** Refused, or broken off on the way. */
  | 'failed'
  /** The account that asked has left the screen: the answer isn't for the one that came. */
  | 'left';

interface StreamOptions {
  /** Relative to the address of the AI services. */
  url: string;
  body: object;
  /** The data of each event. */
  onData: (data: string) => void;
  /** Once, and the last that is heard. Not after the reader has ended the stream. */
  onEnd: (end: StreamEnd) => void;
  /** In milliseconds: until the first event, and from each event to the next. For ever unless given. */
  patience?: { first?: number; next?: number };
}

/** An answer that arrives in pieces. Returns the reader's own end of it, after which nothing more is heard. */
export function openStream(store: StoreAccess, options: StreamOptions): () => void {
  const { url, body, onData, onEnd, patience = {} } = options;
  const owner = captureRequestOwner(store);
  const exchange = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;

  const close = () => {
    isOver = true;
    clearTimeout(timer);
    exchange.abort();
  };
  const end = (reason: StreamEnd) => {
    if (isOver) return;
    close();
    onEnd(owner.isActive() ? reason : 'left');
  };
  const wait = (patienceMs: number | undefined) => {
    clearTimeout(timer);
    if (patienceMs !== undefined) timer = setTimeout(end, patienceMs, 'silent');
  };
  const read = createEventReader((data) => {
    if (isOver) return;
    if (!owner.isActive()) return end('left');
    wait(patience.next);
    onData(data);
  });

  const ask = () =>
    httpFetch(AI_BASE_URL + url, {
      method: 'POST',
      headers: applyAuthHeaders(
        new Headers({ accept: 'text/event-stream', 'content-type': 'application/json' }),
        owner.getCredentials(),
      ),
      body: JSON.stringify(body),
      signal: exchange.signal,
    });

  const run = async (): Promise<StreamEnd> => {
    await ensureFreshSession(owner.getCredentials().activeUserId);
    let answer = isOver ? null : await ask();
    if (answer?.status === 401 && (await owner.recoverSession())) {
      if (!isOver && owner.isActive()) answer = await ask();
    }
    const pieces = answer?.ok ? answer.body?.getReader() : undefined;
    if (!pieces) return 'failed';
    const decoder = new TextDecoder();
    for (let next = await pieces.read(); !next.done; next = await pieces.read()) {
      read(decoder.decode(next.value, { stream: true }));
    }
    return 'over';
  };

  wait(patience.first);
  run().then(end, (failure) => {
    if (!isOver) console.warn('[Stream] The answer broke off', url, failure);
    end('failed');
  });
  return close;
}
