/*
 * Runs `exchange` with the phone's `./http` over a stubbed `fetch` that ignores the abort signal.
 * A wait can then end only by the time limit, by the caller's leaving or by the answer itself,
 * which shows that the exchange doesn't rely on the network to end it.
 */
import { afterEach, expect, test, vi } from 'vitest';

vi.mock('react-native-quick-crypto', () => ({
  bufferToString: (buffer: ArrayBuffer, encoding: BufferEncoding, start: number, end: number) =>
    Buffer.from(buffer, start, end - start).toString(encoding),
}));
vi.mock('./http', () => import('./http.native'));

import { exchange } from './exchange';

afterEach(() => void vi.unstubAllGlobals());

const RECORD = '{"a":1}';
const never = () => new Promise<never>(() => {});
/**
 * The promised length defaults to the 7 bytes of `RECORD`. A body of `{"a":` ends normally after
 * 5, so only the comparison of lengths reveals the loss.
 */
const answer = (body: BodyInit, length = RECORD.length) =>
  new Response(body, { headers: { 'content-length': String(length) } });
/** Nothing more arrives, and nothing ends it. */
const openBody = () =>
  new ReadableStream({
    start: (body) => body.enqueue(new TextEncoder().encode(RECORD.slice(0, 4))),
    pull: never,
  });

test.each<[string, () => Promise<Response>, isLate: boolean]>([
  ['that never begins', never, true],
  ['that falls silent', async () => answer(openBody()), true],
  ['that broke off before it was read, and ends like a whole one', async () => answer('{"a":'), false],
])('on the phone, where an abort ends nothing, an answer is lost %s', async (_case, send, isLate) => {
  vi.stubGlobal('fetch', send);
  await expect(exchange('https://mail.example', { patienceMs: 50 })).rejects.toMatchObject({
    name: 'LostAnswerError',
    isLate,
  });
  const caller = new AbortController();
  const leave = () => caller.abort();
  const left = exchange('https://mail.example', { signal: caller.signal, onHead: leave });
  // Without a head, `onHead` is never called, so the caller has to leave from here.
  if (send === never) leave();
  await expect(left).rejects.toMatchObject({ isLate: false });
});

test('on the phone an answer is read whole, and nothing is stored', async () => {
  // "Grüße" has 5 characters but 7 bytes in UTF-8, and the promised length counts bytes.
  const send = vi.fn(async (_url: string, _init: RequestInit) => answer('Grüße', 7));
  vi.stubGlobal('fetch', send);
  const { getText } = await exchange('https://mail.example', { headers: { accept: 'text/plain' } });
  expect(getText()).toBe('Grüße');
  const { headers, credentials } = send.mock.calls[0]![1];
  expect([...(headers as Headers)]).toEqual([
    ['accept', 'text/plain'],
    ['cache-control', 'no-store'],
  ]);
  expect(credentials).toBe('include');
});
