/*
 * Tests the controls under `/dev`: rules that change answers, delivery of mail with its events,
 * the reset, the origin check and the request log. A control is set through `service.dev`, and its
 * effect is then seen through the client of alice, a socket listener or the log. Most rules have
 * `times: 1`, so that they are used up within their own test.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { TestClient } from '../../testing/client';
import { listen } from '../../testing/events';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService();
let alice: TestClient;
beforeEach(async () => {
  alice = await service.signedIn('alice');
});

const rule = (wish: object) => service.dev('POST', '/rules', wish);
const FOLDERS = '/v1/mailboxes';

describe('a rule', () => {
  test('replaces the answers of the service, as often as it says', async () => {
    // `path` is a pattern; the anchors keep this rule away from longer paths such as those of a
    // single folder.
    await rule({ path: '^/v1/mailboxes$', status: 503, body: { error: 'Busy' }, times: 1 });
    const first = await alice.get(FOLDERS);
    expect([first.status, first.body]).toEqual([503, { error: 'Busy' }]);
    expect((await alice.get(FOLDERS)).status).toBe(200);
  });

  test('with "after" lets the service do the work and changes only the answer', async () => {
    // The folder is made first and then the connection is dropped, so the client sees a failure
    // although the work was done.
    await rule({ method: 'POST', path: FOLDERS, after: true, drop: true, times: 1 });
    await expect(alice.post(FOLDERS, { path: 'New' })).rejects.toThrow();
    expect((await alice.get(FOLDERS)).body.results.at(-1).name).toBe('New');
    const { body } = await service.dev('GET', '/requests');
    // A dropped answer appears in the log with status 444.
    expect(
      body.find(
        (entry: { method: string; path: string }) => entry.method === 'POST' && entry.path === FOLDERS,
      ).status,
    ).toBe(444);
  });

  test('holds requests until it is deleted', async () => {
    const { id } = (await rule({ path: FOLDERS, hold: true })).body;
    // There is no `await` here, because the request can't finish until the rule is deleted below.
    const held = alice.get(FOLDERS);
    const open = async () => (await service.dev('GET', '/requests')).body.at(-1);
    // A null status marks a request without an answer yet. Polling is needed as the request may
    // not have arrived at the first look.
    await expect.poll(open).toMatchObject({ path: FOLDERS, status: null });
    await service.dev('DELETE', `/rules/${id}`);
    expect((await held).status).toBe(200);
  });

  test('cuts a download, slows it down or hides its length', async () => {
    const { attachments } = (await alice.get('/v1/mailboxes/alice-inbox/messages/90')).body;
    const path = `/v1/mailboxes/alice-inbox/messages/90/attachments/${attachments[4].id}`;
    // The file has 1023 bytes, so a cut after 100 leaves the body incomplete and the request
    // fails.
    await rule({ path: 'attachments', cutAfter: 100, times: 1 });
    await expect(alice.get(path)).rejects.toThrow();
    // At this speed 1023 bytes take about a tenth of a second.
    await rule({ path: 'attachments', noLength: true, bytesPerSecond: 10_000, times: 1 });
    const slow = await alice.get(path);
    expect([slow.headers.get('content-length'), slow.body.length]).toEqual([null, 1023]);
    expect(slow.headers.get('x-user-id')).toBe('u_alice');
  });

  test('refuses the socket', async () => {
    await rule({ path: '/socket.io', status: 503, times: 1 });
    await expect(listen(service.url, alice)).rejects.toThrow();
    // The rule was used up by the first attempt, so the second one connects.
    (await listen(service.url, alice)).close();
  });
});

test('a message can be delivered with its event, and many with one event for all', async () => {
  // The listener has to be connected before the delivery, or it would miss the event.
  const listener = await listen(service.url, alice);
  const from = { name: 'Bob Stone', address: 'bob@vorlix.example' };
  const letter = { to: 'alice', from, subject: 'Hi', html: '<p>Hello</p>' };
  const { uid, mailbox, thread } = (await service.dev('POST', '/messages', letter)).body;
  expect(await listener.next('message.created')).toMatchObject({ id: uid, mailbox, thread, intro: 'Hello' });
  await service.dev('POST', '/messages', { ...letter, count: 2000 });
  await listener.next('messages');
  const state = (await service.dev('GET', '/state?user=alice')).body;
  // The inbox held 95 messages before: 95 + 1 + 2000 = 2096.
  expect(state.folders[0]).toMatchObject({ name: 'INBOX', total: 2096 });
  // One event for the single message and one for the 2000 together.
  expect(listener.events).toHaveLength(2);
  listener.close();
});

test('after a reset no user is signed in, and ids start from the beginning', async () => {
  // `alice` is read at each call, so after the reset this uses the new client.
  const create = async () => (await alice.post(FOLDERS, { path: 'New' })).body.id;
  const before = await create();
  await service.dev('POST', '/reset', {});
  expect((await alice.get(FOLDERS)).status).toBe(401);
  alice = await service.signedIn('alice');
  // The same id comes out again only if the reset also started the count of ids anew.
  expect(await create()).toBe(before);
});

test('only pages of this machine can use the test controls and read answers', async () => {
  const foreign = { headers: { origin: 'https://evil.example.net' } };
  const own = { headers: { origin: 'http://localhost:8081' } };
  expect((await alice.get('/dev/requests', foreign)).status).toBe(403);
  expect((await alice.get('/dev/requests', own)).status).toBe(200);
  // The request is answered, but without this header a browser doesn't let the foreign page read
  // the answer.
  expect((await alice.get(FOLDERS, foreign)).headers.get('access-control-allow-origin')).toBeNull();
  expect((await alice.get(FOLDERS, own)).headers.get('access-control-allow-origin')).toBe(
    'http://localhost:8081',
  );
});

test('an unknown path is refused and logged, also without a session', async () => {
  expect((await service.client().post('/v1/nothing', {})).status).toBe(404);
  const { body } = await service.dev('GET', '/requests');
  expect(body.at(-1)).toMatchObject({ method: 'POST', path: '/v1/nothing', status: 404 });
});
