import { AI_BASE_URL } from '@/deployment/environment';
import { httpFetch } from '@/platform/http';
import type { StoreAccess } from '@/store/state';
import { applyAuthHeaders } from '../pipeline/authHeaders';
import { captureRequestOwner } from '../pipeline/requestOwner';
import { ensureFreshSession, repeatIfExpired } from '../session';
import { createEventReader } from './eventReader';

/** Why a stream ended, unless the reader stopped it. */
export type StreamEnd =
  /** The answer is complete. */
  | 'over'
  /** No event arrived within the reader's time limit. */
  | 'silent'
  /** The service refused, or the connection was lost. */
  | 'failed'
  /** Another account has become active, which must not get this answer. */
  | 'left';

interface StreamOptions {
  /** Relative to the address of the AI services. */
  url: string;
  body: object;
  /** Called with the data of each event. */
  onData: (data: string) => void;
  /** Called once, after all events. Not called if the reader stops the stream. */
  onEnd: (end: StreamEnd) => void;
  /**
   * How many milliseconds to wait for the first event, and from each event to the next. By default there is no limit.
   */
  patience?: { first?: number; next?: number };
}

/** Reads an answer that arrives in pieces. Returns a function that stops it. No callback is called after that. */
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
    const first = isOver ? null : await ask();
    const askAgain = async () => (!isOver && owner.isActive() ? ask() : first);
    const answer = await repeatIfExpired(first, first?.status, owner.recoverSession, askAgain);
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
