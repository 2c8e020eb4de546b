/*
 * Drives the workspace and member routes over HTTP with signed-in clients and checks bodies,
 * statuses and effects such as ended sessions, events and moved mail. One service is started when
 * the module loads, while Olivia's client is made anew before each test. Where a route wants a
 * signature, `signed` builds the body. The `service.dev` calls prepare what the public routes
 * cannot: stored records, incoming letters and a later clock.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { accountNode, sha256Hex, signText } from '../../keys';
import { ADAM, OLIVIA } from '../../seed/accounts';
import type { TestClient } from '../../testing/client';
import { listen } from '../../testing/events';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService({ escrow: true });
let olivia: TestClient;
beforeEach(async () => {
  olivia = await service.signedIn('olivia');
});

/**
 * The signed text is the action followed directly by the time, with no separator. The same
 * `issuedAt` must go into the body, because the signature covers it. Callers append the id to the
 * action in the same way, as in `workspace:schedule-deletionws_1`.
 */
async function signed(action: string, phrase = OLIVIA.phrase) {
  const issuedAt = Date.now();
  return { issuedAt, signature: signText(`${action}${issuedAt}`, await accountNode(phrase)) };
}

test('the overview counts seats, users and storage', async () => {
  const { body } = await olivia.get('/v1/workspaces/ws_1/overview');
  expect(body).toMatchObject({
    seats: { used: 4, paid: 10, limit: 25 },
    users: { active: 4, closeToStorageLimit: 1, outOfStorageLimit: 0 },
    domains: [{ title: 'acme.example', addressCount: 4 }, { title: 'acme-lab.example' }],
  });
});

describe('a member', () => {
  test('can be changed by the owner and by the administrator of the same domain', async () => {
    const [adam, mia] = [await service.signedIn('adam'), await service.signedIn('mia')];
    const rename = (client: TestClient, id: string) =>
      client.send('PATCH', `/v1/members/${id}`, { body: { fullName: 'New Name' } });
    expect((await rename(adam, 'u_mia')).body.result.fullName).toBe('New Name');
    // Adam may rename a member but not the owner, and Mia as a plain member may not change a
    // colleague. Changing a role needs more than that: Adam gets 403 for the request that succeeds
    // for Olivia.
    expect((await rename(adam, 'u_olivia')).body.error).toBe('Access denied');
    expect((await rename(mia, 'u_noah')).body.error).toBe('Access denied');
    const promote = { body: { role: 'admin' } };
    expect((await adam.send('PATCH', '/v1/members/u_mia', promote)).status).toBe(403);
    expect((await olivia.send('PATCH', '/v1/members/u_mia', promote)).body.result.domainRole).toBe('admin');
  });

  test('is created with a seat and a one-time password, which ends with the activation', async () => {
    // The listener is opened before the member is created, as an event sent earlier would be
    // missed and `next` would wait for it in vain.
    const listener = await listen(service.url, olivia);
    // Each call fetches its own ticket, so the second `create('ida')` is refused for the address
    // and not for a used ticket.
    const create = async (username: string) =>
      olivia.post(
        '/v1/members',
        { fullName: 'Ida Moe', domainId: 'dom_1', username, role: 'member', password: sha256Hex('one') },
        await olivia.ticket(),
      );
    expect((await create('ida')).body).toEqual({ userId: 'u_ida', address: 'ida@acme.example' });
    await listener.next('members.changed');
    listener.close();
    expect((await create('ida')).body.error).toBe('Address already exists');
    const password = { body: { password: sha256Hex('two') } };
    expect((await olivia.send('PATCH', '/v1/members/u_ida', password)).status).toBe(200);
    // Ida has not activated her account, so her password can still be replaced. Mia already has an
    // account with keys, and the same request gives 409.
    expect((await olivia.send('PATCH', '/v1/members/u_mia', password)).status).toBe(409);
    // Four seats are in use at the start and Ida takes the fifth, so five paid seats leave none.
    // The next username is a new one, which keeps the address check from answering before the seat
    // check.
    await service.dev('POST', '/records', { kind: 'subscription', id: 'ws_1', set: { seatsPaid: 5 } });
    expect((await create('ida.two')).status).toBe(402);
  });

  test('that is deleted leaves its mail to a colleague, and can be restored for thirty days', async () => {
    const mia = await service.signedIn('mia');
    const body = { immediate: false, forwardToAddressId: 'ad_adam' };
    expect((await olivia.send('DELETE', '/v1/members/u_mia', { body })).body.result.deleted).toBe(true);
    expect((await mia.get('/v1/users/profile')).status).toBe(401);
    const from = { name: 'A', address: 'a@b.example' };
    const letter = { to: 'mia@acme.example', from, subject: 'Hi', text: 'Hi' };
    expect((await service.dev('POST', '/messages', letter)).body.mailbox).toBe('adam-inbox');
    expect((await olivia.post('/v1/members/u_mia/restore')).body.result.deleted).toBe(false);
    // The restore above undid the first deletion, so Mia is deleted again before the clock moves.
    // The 31 days added are one more than the thirty allowed, hence 409.
    await olivia.send('DELETE', '/v1/members/u_mia', { body });
    await service.dev('POST', '/time', { addMs: 31 * 86_400_000 });
    expect((await olivia.post('/v1/members/u_mia/restore')).status).toBe(409);
  });

  test('loses a security key only when the administrator signs with the phrase', async () => {
    const key = { id: 'key_1', name: 'Blue', transports: ['usb'], createdAt: new Date().toISOString() };
    await service.dev('POST', '/records', { kind: 'member', id: 'u_mia', set: { webauthnKeys: [key] } });
    const remove = async (phrase?: string) =>
      olivia.send('DELETE', '/v1/members/u_mia/2fa/webauthn/key_1', {
        body: await signed('member:security-key-deletekey_1', phrase),
      });
    // The request comes from Olivia's session but is signed with Adam's phrase. It must leave the
    // key in place, otherwise the next call could not return 200.
    expect((await remove(ADAM.phrase)).body.error).toBe('Bad signature');
    expect((await remove()).status).toBe(200);
    expect((await remove()).body.error).toBe('Security key not found');
  });
});

test('the deletion of a workspace is scheduled, cancelled and carried out', async () => {
  const schedule = async () =>
    olivia.send('DELETE', '/v1/workspaces/ws_1/schedule', {
      body: await signed('workspace:schedule-deletionws_1'),
    });
  const restore = (client = olivia) => client.send('PATCH', '/v1/workspaces/ws_1/restore');
  expect((await schedule()).status).toBe(200);
  expect((await schedule()).body.error).toBe('Deletion is already scheduled');
  expect((await restore(await service.signedIn('adam'))).body.error).toBe('Access denied');
  expect((await restore()).status).toBe(200);
  expect((await restore()).body.error).toBe('No deletion is planned for the workspace');
  const body = await signed('enterprise:account-destroyu_olivia');
  // Mia signs in before the workspace is destroyed, so that the failing refresh shows that the
  // sessions of other members end too, not just the owner's.
  const mia = await service.signedIn('mia');
  expect((await olivia.send('DELETE', '/v1/workspaces/destroy', { body })).status).toBe(200);
  expect((await mia.post('/v1/auth/refresh')).status).toBe(401);
});
