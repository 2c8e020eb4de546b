import { type BodyPart, getPartSize } from './bodyParts';
import { deviceClock } from './clock';
import { getPromisedLength, httpFetch, readText } from './http';

/** How long a service may be silent, by default. */
export const REQUEST_TIMEOUT_MS = 15_000;

/** In bytes per second. Nobody can see an upload move, so its time limit grows with its size. */
const SLOWEST_UPLOAD = 10_000;

export interface ExchangeOptions {
  method?: string;
  headers?: HeadersInit;
  body?: string | BodyPart | FormData;
  /** Aborting it ends the exchange. */
  signal?: AbortSignal;
  /** How long the service may be silent: until its answer begins, and from each piece of it to the next. */
  patienceMs?: number;
  /** How long it may take until the answer begins, if that is longer. The time for an upload is added. */
  headMs?: number;
  /** For what everybody may read. The request carries no cookies, and the answer may be cached. */
  isPublic?: boolean;
  /** The size of a requested file, if it is known. */
  size?: number;
  /** Called when the answer's headers have arrived, and cookies with them. */
  onHead?: (head: Response) => void;
  /** Receives the body of a successful answer piece by piece, instead of `bytes`. */
  onPiece?: (piece: Uint8Array<ArrayBuffer>, head: Response) => void | Promise<void>;
}

/** An answer that has arrived whole, whatever its status. */
export interface Answer {
  head: Response;
  bytes: Uint8Array<ArrayBuffer>;
  /** The same bytes, read as UTF-8. */
  getText: () => string;
}

/** No answer, or only a part of one. The service may have carried out the request all the same. */
export class LostAnswerError extends Error {
  override name = 'LostAnswerError';

  constructor(
    cause: unknown,
    /** The service was silent for too long. */
    readonly isLate: boolean,
    /** What has arrived of the answer, if it had begun. */
    readonly part?: Answer,
  ) {
    super(String(cause), { cause });
  }
}

let waiting = 0;
let arrived = 0;

/** The returned function tells whether the line is silent: requests are waiting, and nothing has arrived since. */
export function listenToLine(): () => boolean {
  const before = arrived;
  return () => waiting > 0 && arrived === before;
}

/**
 * Sends a request and waits for the whole answer, or rejects with a `LostAnswerError`. Every request to a service goes
 * through here: on a poor line an answer often begins, then nothing more arrives, and the connection stays open. A timer
 * of our own ends the wait, because on the phone an aborted answer may never end, or end like a complete one.
 */
export async function exchange(url: string, options: ExchangeOptions = {}): Promise<Answer> {
  const { patienceMs = REQUEST_TIMEOUT_MS, headMs = patienceMs, isPublic, size, ...rest } = options;
  const { signal, onHead, onPiece, ...request } = rest;
  const connection = new AbortController();
  let giveUp = (_reason: Error) => {};
  const leave = () => giveUp(new Error('Request was aborted'));
  const abort = () => {
    connection.abort();
    leave();
  };
  if (signal?.aborted) abort();
  signal?.addEventListener('abort', abort);

  let isLate = false;
  const wait = <Step>(limitMs: number, step: Promise<Step>): Promise<Step> =>
    new Promise((resolve, reject) => {
      giveUp = reject;
      const stop = deviceClock.after(limitMs, () => {
        isLate = true;
        reject(new Error('Request timed out'));
      });
      step.finally(stop).then(resolve, reject);
      if (connection.signal.aborted) leave();
    });

  let head: Response | undefined;
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  waiting += 1;
  try {
    const init = { ...request, signal: connection.signal };
    const sent = isPublic ? fetch(url, { ...init, credentials: 'omit' }) : httpFetch(url, init);
    head = await wait(headMs + getUploadTime(request.body), sent);
    arrived += 1;
    onHead?.(head);

    const pass = head.ok ? onPiece : undefined;
    let length = 0;
    const reader = head.body?.getReader();
    while (reader) {
      const { done, value } = await wait(patienceMs, reader.read());
      arrived += 1;
      if (done) break;
      length += value.length;
      if (pass) await pass(value, head);
      else pieces.push(value);
    }
    if (length < getPromisedLength(head)) throw new Error('The answer broke off');
    if (head.ok) demandFile(head.headers.get('content-type'), length, size);

    const answer = toAnswer(head, pieces);
    if (ENDS.has(head.status) && isWebPage(answer)) throw new Error('A web page answered');
    return answer;
  } catch (failure) {
    abort();
    throw new LostAnswerError(failure, isLate, head && toAnswer(head, pieces));
  } finally {
    waiting -= 1;
    signal?.removeEventListener('abort', abort);
  }
}

function getUploadTime(body: ExchangeOptions['body']): number {
  if (!body || body instanceof FormData) return 0;
  const size = typeof body === 'string' ? body.length : getPartSize(body);
  return (size / SLOWEST_UPLOAD) * 1000;
}

function toAnswer(head: Response, pieces: readonly Uint8Array<ArrayBuffer>[]): Answer {
  const bytes = joinPieces(pieces);
  return { head, bytes, getText: () => readText(bytes) };
}

function joinPieces(pieces: readonly Uint8Array<ArrayBuffer>[]): Uint8Array<ArrayBuffer> {
  // Most answers are short and need no copy.
  if (pieces.length === 1 && pieces[0]) return pieces[0];
  const bytes = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let offset = 0;
  for (const piece of pieces) {
    bytes.set(piece, offset);
    offset += piece.length;
  }
  return bytes;
}

/** Throws unless this can be the whole file. The sign-in page of a network may be longer than a short file. */
export function demandFile(type: string | null | undefined, length: number, size = 0): void {
  const isPage = size > 0 && length !== size && /html/i.test(type ?? '');
  if (length < size || isPage) throw new Error('The file is incomplete');
}

/** By these, the service says that a session has ended, or that something is gone. A web page can't say so. */
const ENDS = new Set([401, 404, 410]);

/** Whether a gateway or the sign-in page of a network has answered instead of the service. */
export const isWebPage = ({ getText }: Answer): boolean => getText().trimStart().startsWith('<');
