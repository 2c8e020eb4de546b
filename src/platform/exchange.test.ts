/*
 * Runs `exchange` against a real HTTP server on this machine, to tell whole answers from lost
 * ones. Each test puts its behaviour into the shared `respond`, which the server looks up at every
 * request, so it must be set before `ask` is called. The waits are fractions or multiples of
 * `PATIENCE_MS`, which places them clearly before or after the time limit.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { exchange, LostAnswerError } from './exchange';

const PATIENCE_MS = 150;
let url: string;
let respond: (answer: ServerResponse) => void;
const server = createServer((_request, answer) => respond(answer));
beforeAll(async () => {
  // Port 0 lets the system choose a free port, so the address is known only after listening has
  // begun.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  // Some tests leave answers open, and the server can't finish closing while a connection lasts.
  server.closeAllConnections();
  server.close();
});

const ask = (more: Partial<Parameters<typeof exchange>[1]> = {}) =>
  exchange(url, { patienceMs: PATIENCE_MS, ...more });
/**
 * One delay is 90 ms, within the patience of 150 ms. Two in a row, 180 ms, exceed it.
 */
const later = (action: () => void) => setTimeout(action, PATIENCE_MS * 0.6);

describe('an answer is whole', () => {
  test.each<[string, (answer: ServerResponse) => void, number, string]>([
    ['in one piece', (answer) => answer.end('{"a":1}'), 200, '{"a":1}'],
    ['without a body', (answer) => answer.writeHead(204).end(), 204, ''],
    ['as a refusal', (answer) => answer.writeHead(404).end('gone'), 404, 'gone'],
    [
      'in pieces, for longer than the patience',
      (answer) => {
        answer.write('Gr');
        later(() => {
          // The two bytes of "ü" arrive in separate pieces. Decoding each piece by itself would
          // damage the letter, so the text must come from the joined bytes.
          answer.write(Buffer.from([0xc3]));
          later(() => {
            answer.write(Buffer.from([0xbc]));
            later(() => answer.end('ße'));
          });
        });
      },
      200,
      'Grüße',
    ],
    [
      'as a refusal of the session',
      (answer) => answer.writeHead(401).end('{"error":"Unauthorized"}'),
      401,
      '{"error":"Unauthorized"}',
    ],
    ['as an empty refusal of the session', (answer) => answer.writeHead(401).end(), 401, ''],
  ])('%s', async (_case, behave, status, text) => {
    respond = behave;
    const { head, getText } = await ask();
    expect([head.status, getText()]).toEqual([status, text]);
  });
});

describe('an answer is lost', () => {
  const PART = '{"a":';
  // `isLate` is true only where silence used up the patience. A broken connection or a rejected
  // content gives false. Even a body that parses as JSON is lost while its end is missing.
  test.each<[string, (answer: ServerResponse) => void, isLate: boolean]>([
    ['if it never begins', () => {}, true],
    ['if it falls silent after its headers', (answer) => answer.flushHeaders(), true],
    ['if it falls silent in the middle', (answer) => answer.write(PART), true],
    ['if only its end is missing', (answer) => answer.write('{"a":1}'), true],
    ['if a refusal falls silent', (answer) => answer.writeHead(404).write(PART), true],
    ['if the connection breaks before it', (answer) => answer.destroy(), false],
    ['if the connection breaks within it', (answer) => answer.write(PART, () => answer.destroy()), false],
    [
      'if it is shorter than it says',
      (answer) => answer.writeHead(200, { 'content-length': '9' }).write(PART, () => answer.destroy()),
      false,
    ],
    [
      'if a web page says that the session has ended',
      (answer) => answer.writeHead(401).end('\ufeff\n<!doctype html><title>Hotel'),
      false,
    ],
  ])('%s', async (_case, behave, isLate) => {
    respond = behave;
    await expect(ask()).rejects.toMatchObject({ name: 'LostAnswerError', isLate });
    // The next request must succeed, so a lost answer leaves nothing behind that disturbs later
    // ones.
    respond = (answer) => answer.end('fine');
    expect((await ask()).getText()).toBe('fine');
  });

  test('if its caller leaves, before or within it', async () => {
    const early = new AbortController();
    early.abort();
    await expect(ask({ signal: early.signal })).rejects.toBeInstanceOf(LostAnswerError);
    const late = new AbortController();
    respond = (answer) => answer.write(PART);
    // With a patience of a minute, only the caller's abort can end this wait in time.
    const answer = ask({ signal: late.signal, patienceMs: 60_000, onHead: () => late.abort() });
    await expect(answer).rejects.toMatchObject({ isLate: false });
  });
});

test('an answer that arrives while the phone sleeps wins against the time limit', async () => {
  respond = (answer) => {
    answer.end('in time');
    const waking = Date.now() + PATIENCE_MS * 3;
    // The server shares the client's process, so this loop holds up the client's timers too. After
    // 450 ms the limit has long passed while the answer is already there, and the answer must be
    // taken.
    while (Date.now() < waking);
  };
  expect((await ask()).getText()).toBe('in time');
});

test('an upload may take longer until its answer begins', async () => {
  respond = (answer) => later(() => later(() => answer.end('taken')));
  // The answer begins after about 180 ms. A text of 8 bytes adds less than 1 ms to the limit, so
  // `headMs` has to allow for it.
  const { getText } = await ask({ method: 'POST', body: 'a letter', headMs: 60_000 });
  expect(getText()).toBe('taken');
  // Here the size alone extends the limit: 3,500 bytes at 10,000 per second add 350 ms to the
  // patience of 150 ms.
  expect((await ask({ method: 'POST', body: 'a photo'.repeat(500) })).getText()).toBe('taken');
});

test('a body that is taken piece by piece waits for its taker, but a refusal is read whole', async () => {
  respond = (answer) => answer.write('one ', () => answer.end('two'));
  let taken = '';
  const onPiece = async (piece: Uint8Array<ArrayBuffer>) => {
    // The taker needs 225 ms for a piece, longer than the patience, which counts only the silence
    // of the service.
    await new Promise((resolve) => setTimeout(resolve, PATIENCE_MS * 1.5));
    taken += Buffer.from(piece).toString();
  };
  expect((await ask({ onPiece })).bytes).toHaveLength(0);
  expect(taken).toBe('one two');
  respond = (answer) => answer.writeHead(403).end('no');
  // A refusal doesn't go to `onPiece`. Its body lands in the answer, and `taken` stays as it was.
  expect((await ask({ onPiece })).getText()).toBe('no');
  expect(taken).toBe('one two');
});
