import { AI_BASE_URL } from '@/deployment/environment';
import { deviceClock } from '@/platform/clock';
import { exchange, LostAnswerError } from '@/platform/exchange';
import type { StoreAccess } from '@/store/state';
import { AI_TIMEOUT_MS } from '../pipeline/aiBaseQuery';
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
   * How many milliseconds to wait for the first event, and from each event to the next. By default, events don't count:
   * the stream ends when nothing at all arrives.
   */
  patience?: { first?: number; next?: number };
}

/** Reads an answer that arrives in pieces. Returns a function that stops it. No callback is called after that. */
export function openStream(store: StoreAccess, options: StreamOptions): () => void {
  const { url, body, onData, onEnd, patience = {} } = options;
  const owner = captureRequestOwner(store);
  const connection = new AbortController();
  let endWait = () => {};
  let isOver = false;

  const close = () => {
    isOver = true;
    endWait();
    connection.abort();
  };
  const end = (reason: StreamEnd) => {
    if (isOver) return;
    close();
    onEnd(owner.isActive() ? reason : 'left');
  };
  const wait = (patienceMs: number | undefined) => {
    endWait();
    if (patienceMs !== undefined) endWait = deviceClock.after(patienceMs, () => end('silent'));
  };
  const read = createEventReader((data) => {
    if (isOver) return;
    if (!owner.isActive()) return end('left');
    wait(patience.next);
    onData(data);
  });

  const ask = () => {
    const decoder = new TextDecoder();
    return exchange(AI_BASE_URL + url, {
      method: 'POST',
      headers: applyAuthHeaders(
        new Headers({ accept: 'text/event-stream', 'content-type': 'application/json' }),
        owner.getCredentials(),
      ),
      body: JSON.stringify(body),
      signal: connection.signal,
      patienceMs: AI_TIMEOUT_MS,
      onPiece: (piece) => read(decoder.decode(piece, { stream: true })),
    });
  };

  const run = async (): Promise<StreamEnd> => {
    await ensureFreshSession(owner.getCredentials().activeUserId);
    const first = isOver ? null : await ask();
    const askAgain = async () => (!isOver && owner.isActive() ? ask() : first);
    const answer = await repeatIfExpired(first, first?.head.status, owner.recoverSession, askAgain);
    return answer?.head.ok ? 'over' : 'failed';
  };

  wait(patience.first);
  run().then(end, (failure) => {
    if (!isOver) console.warn('[Stream] The answer broke off', url, failure);
    end(failure instanceof LostAnswerError && failure.isLate ? 'silent' : 'failed');
  });
  return close;
}
