/*
 * Runs `openStream` against a local service and `createEventReader` on pieces made by hand.
 * `listen` signs alice in to a new store, opens a stream and gathers its data in an array, with a
 * promise for the reason of its end. Rules make the service stay silent, refuse or drop the
 * connection, so that the tests meet every `StreamEnd`.
 */
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('../testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { authApi } from '@/auth/authApi';
import { ACCOUNTS } from '../../../service/testing/client';
import { createTestStore } from '../testing/createTestStore';
import { keepCookies } from '../testing/keepCookies';
import { createEventReader } from './eventReader';
import { openStream, type StreamEnd } from './stream';

beforeEach(() => service.reset());
afterAll(() => service.close());

const TEXT = 'Bread. Butter. Tea.';
const event = (text: string) => `data: ${JSON.stringify({ delta: text })}\n\n`;

/** Resolves with everything that was received, when the stream has ended. */
function listen(
  patience: { first?: number; next: number },
  onData: (data: string, stop: () => void, store: ReturnType<typeof createTestStore>) => void = () => {},
) {
  const store = createTestStore();
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  const heard: string[] = [];
  // Stays pending if the test stops the stream, since `onEnd` isn't called then.
  const ended = new Promise<StreamEnd>((resolve) => {
    const stop = openStream(store, {
      url: '/summarizer',
      body: { text: TEXT },
      patience,
      onEnd: resolve,
      onData: (data) => {
        heard.push(data);
        onData(data, stop, store);
      },
    });
  });
  return { heard, ended };
}

test('the pieces of an answer arrive one by one, then the end', async () => {
  const { heard, ended } = listen({ next: 10_000 });
  expect(await ended).toBe('over');
  expect(heard.length).toBeGreaterThan(2);
  expect(heard.at(-1)).toBe('[DONE]');
});

test.each([
  ['a service that never answers', { hold: true }, 'silent'],
  ['one that falls silent', { open: true, status: 200, body: event('a') }, 'silent'],
  ['one that refuses', { status: 503 }, 'failed'],
  ['a lost connection', { drop: true }, 'failed'],
])('%s ends the stream', async (_case, rule, end) => {
  const headers = { 'content-type': 'text/event-stream' };
  await service.dev('POST', '/rules', { path: 'summarizer', headers, ...rule });
  // The held answer runs into `first`, the one that stops after an event into `next`.
  expect(await listen({ first: 300, next: 300 }).ended).toBe(end);
});

test('an expired session is renewed once', async () => {
  onTestFinished(keepCookies());
  const { password } = ACCOUNTS.alice;
  const signIn = { isEnterprise: false as const, username: 'alice', password: hashSHA256(password) };
  const { data } = await createTestStore().dispatch(
    authApi.endpoints.login.initiate({ ...signIn, deviceId: 'd', platform: 'android' }, { track: false }),
  );
  expect(data?.id).toBe('u_alice');
  // The first request gets a 401 and the second is answered, so `over` shows that the session was
  // renewed and the request sent again; otherwise the 401 would end as `failed`.
  await service.dev('POST', '/rules', { path: 'summarizer', status: 401, times: 1 });
  expect(await listen({ next: 10_000 }).ended).toBe('over');
});

test('after a stop or a switch of accounts, the stream reports nothing more', async () => {
  // Stopping inside the first event drops the events after it. The switch is noticed when the
  // second event arrives, which ends the stream as `left` before the data is passed on.
  const stopped = listen({ next: 10_000 }, (_data, stop) => stop());
  const left = listen({ next: 10_000 }, (_data, _stop, { dispatch }) => {
    dispatch(userActions.registerAuthSession({ userId: 'u_bob', accessToken: 'legacy-u_bob' }));
  });
  expect(await left.ended).toBe('left');
  expect([stopped.heard.length, left.heard.length]).toEqual([1, 1]);
});

// Data is passed on at an empty line, so the unfinished event yields nothing. In the torn case
// `data: a\r` is held back whole, as a line feed may follow; with `\n\r` it becomes the line
// `data: a`, and the last `\r` waits again.
test.each([
  ['whole events', ['data: a\n\ndata: b\n\n'], ['a', 'b']],
  ['an event in pieces', ['da', 'ta: a', '\n', '\ndata: b\n\n'], ['a', 'b']],
  ['line breaks of two characters, torn apart', ['data: a\r', '\n\r', '\ndata:b\r\n\r\n'], ['a', 'b']],
  ['several lines', ['data: a\ndata: b\n\n'], ['a\nb']],
  ['comments, names and empty lines', [': alive\n\nevent: x\nid: 1\ndata: a\n\n\n'], ['a']],
  ['an event that never ends', ['data: a\n'], []],
])('reads %s', (_case, pieces, expected) => {
  const heard: string[] = [];
  const read = createEventReader((data) => heard.push(data));
  for (const piece of pieces) read(piece);
  expect(heard).toEqual(expected);
});
