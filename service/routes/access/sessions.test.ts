/*
 * Exercises the session routes and the event socket against one service, started once and shared
 * by the tests below. Before each test a new client signs in as alice and then as bob, and that
 * order matters: requests without an account header act for the latest session, which is bob's.
 * The dev routes force states a client cannot reach by itself, such as an expired session whose
 * renewal is refused. State kept by the service carries over from test to test, while cookies
 * start anew with each client.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { TestClient } from '../../testing/client';
import { listen } from '../../testing/events';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService();
let client: TestClient;
beforeEach(async () => {
  client = service.client();
  await client.signIn('alice');
  await client.signIn('bob');
});

const PROFILE = '/v1/users/profile';

describe('with several accounts on one device', () => {
  test('a header selects the account; without it the latest session counts', async () => {
    const profileOf = async (userId: string) => {
      client.userId = userId;
      return (await client.get(PROFILE)).body.id;
    };
    // The awaits in this array run one after another, which they must, as each call sets userId on
    // the same client.
    expect([await profileOf('u_alice'), await profileOf('u_bob'), await profileOf('')]).toEqual([
      'u_alice',
      'u_bob',
      'u_bob',
    ]);
  });

  test('an expired session is renewed, an ended one is not', async () => {
    await service.dev('POST', '/sessions/expire', { userId: 'u_bob', refresh: 'ok' });
    expect((await client.get(PROFILE)).status).toBe(401);
    // Expiry concerns bob's session only, so the same client still gets through as alice.
    expect((await client.get(PROFILE, { headers: { 'x-user-id': 'u_alice' } })).status).toBe(200);
    const before = client.cookies.get('sid_u_bob');
    expect((await client.post('/v1/auth/refresh')).status).toBe(200);
    // Renewal hands out a new cookie value, so a client has to store the cookie from the answer.
    expect(client.cookies.get('sid_u_bob')).not.toBe(before);
    expect((await client.get(PROFILE)).status).toBe(200);

    await service.dev('POST', '/sessions/expire', { userId: 'u_bob', refresh: 'refused' });
    expect((await client.post('/v1/auth/refresh')).status).toBe(401);
    // A refused renewal also removes bob's cookie, and alice's stays.
    expect([...client.cookies.keys()]).toEqual(['sid_u_alice']);
  });

  test('the device lists all accounts that are signed in or can renew their session', async () => {
    await service.dev('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'ok' });
    const { body } = await client.get('/v1/auth/local-sessions');
    expect(body.sessions.map((session: { userId: string }) => session.userId).sort()).toEqual([
      'u_alice',
      'u_bob',
    ]);
    // An empty list ends the current session, here bob's.
    await client.post('/v1/auth/logout', { sessions: [] });
    expect([...client.cookies.keys()]).toEqual(['sid_u_alice']);
  });
});

test('a bearer token works only for an account of an older version, and only for its owner', async () => {
  const old = service.client();
  const ask = (token: string, userId?: string) =>
    old.get(PROFILE, {
      headers: { authorization: `Bearer ${token}`, ...(userId && { 'x-user-id': userId }) },
    });
  expect((await ask('legacy-u_carol')).headers.get('x-user-id')).toBe('u_carol');
  // The token belongs to carol, so naming another account in the header is refused instead of
  // ignored.
  expect((await ask('legacy-u_carol', 'u_alice')).status).toBe(401);
  expect((await ask('anything')).status).toBe(401);
});

describe('the event socket', () => {
  test('reports a change to the other devices, and closes with its session', async () => {
    const other = service.client();
    await other.signIn('bob', { deviceId: 'tablet' });
    const [here, there] = [await listen(service.url, client), await listen(service.url, other)];
    await client.send('PATCH', PROFILE, { body: { timeFormat: '12h' } });
    await client.post('/v1/mailboxes', { path: 'New' });
    await there.next('profile.changed');
    await Promise.all([here.next('mailboxes'), there.next('mailboxes')]);
    // The mailbox event works as a fence. The profile was changed first, so a profile event sent
    // to this socket by mistake would already stand in the list ahead of it.
    expect(here.events.map(([name]) => name)).toEqual(['mailboxes']);

    // Listening starts before the logout, otherwise the disconnect could pass unnoticed and the
    // test would hang.
    const closed = new Promise((resolve) => there.socket.on('disconnect', resolve));
    await other.post('/v1/auth/logout', { sessions: [] });
    await closed;
    // Bob had two sockets, and only the one of the session that was not ended is left.
    expect((await service.dev('GET', '/state?user=bob')).body.sockets).toBe(1);
    here.close();
  });

  test('refuses a wrong token, and its handshakes are logged', async () => {
    const stranger = { get: async () => ({ body: { token: 'no' } }) } as unknown as TestClient;
    await expect(listen(service.url, stranger)).rejects.toThrow('Unauthorized');
    const { body } = await service.dev('GET', '/requests');
    // The handshake is expected as the newest log entry, so no other request may be made in
    // between.
    expect(body.at(-1)).toMatchObject({ path: '/socket.io/', body: { token: 'no' }, status: 401 });
  });
});
