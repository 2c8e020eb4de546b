/*
 * Tests the account routes over HTTP: recovery address, password reset, authenticator, addresses,
 * signatures and folders. One service is started for all tests, and alice signs in again before
 * each of them. The test controls under `/dev` supply what a client can't get by itself, such as
 * mailed codes and a clock that moves. Many expectations count on the seeded data, for example on
 * the two signatures that alice has at the start.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { accountNode, childPublicKey, sha256Hex, signText } from '../../keys';
import { ALICE, BOB, CAROL } from '../../seed/accounts';
import type { TestClient } from '../../testing/client';
import { startFreshService } from '../../testing/freshService';
import { totpCode } from '../../world/totp';

const service = await startFreshService();
let alice: TestClient;
beforeEach(async () => {
  alice = await service.signedIn('alice');
});

/**
 * The test controls hand out the code that was mailed last, so no test has to open a mailbox.
 */
const codeOf = async (login: string) => (await service.dev('GET', `/codes?login=${login}`)).body.code;
/**
 * The result is sure to differ from the right code: `000000`, or `000001` if the right code is
 * `000000`.
 */
const wrong = (code: string) => (code === '000000' ? '000001' : '000000');

describe('a recovery address', () => {
  const password = sha256Hex(ALICE.password);
  const set = (email: string) => alice.post('/v1/recovery-email/set', { email, password });

  test.each([
    ['alice@vorlix.example', 'You cannot use your own email address'],
    ['news@vorlix.example', 'You cannot use your own email address'],
    ['a@disposable.example', 'Disposable email addresses are not allowed'],
    ['a@bounce.example', 'Failed to send verification email'],
    ['nobody', 'Invalid email'],
  ])('%s is refused', async (email, error) => {
    // In the bounce case the address itself is well formed, and the refusal comes from sending the
    // code.
    expect((await set(email)).body.error).toBe(error);
    // The whole body is compared, so an `email` key would fail the test: a refused address must
    // not stay pending.
    expect((await alice.get('/v1/recovery-email/status')).body).toEqual({ status: 'not_set' });
  });

  test('is valid after the user has entered its code', async () => {
    await set('alice@backup.example');
    const code = await codeOf('alice');
    const verify = (given: string) => alice.post('/v1/recovery-email/verify', { code: given });
    // One wrong try leaves four, and the code itself stays good, as the next line shows.
    expect((await verify(wrong(code))).body.error).toBe('Invalid verification code, 4 attempts left');
    expect((await verify(code)).status).toBe(200);
    expect((await alice.get('/v1/recovery-email/status')).body).toEqual({
      status: 'verified',
      email: 'alice@backup.example',
    });
  });

  test('gets a limited number of codes, and of tries', async () => {
    await set('alice@backup.example');
    const resend = () => alice.post('/v1/recovery-email/resend');
    // `set` has just mailed a code, so the cooldown of 60 seconds is already running.
    expect((await resend()).body).toMatchObject({ error: 'Cooldown active', retry_after: 60 });
    // Each step moves the clock 61 seconds, just past the cooldown. With the code from `set`,
    // three codes have been mailed after this loop.
    for (let count = 0; count < 2; count += 1) {
      await service.dev('POST', '/time', { addMs: 61_000 });
      expect((await resend()).status).toBe(200);
    }
    // The cooldown is over again, so the next refusal can only come from the number of codes.
    await service.dev('POST', '/time', { addMs: 61_000 });
    expect((await resend()).body.error).toBe('Rate limit exceeded');

    const code = await codeOf('alice');
    const verify = (given: string) => alice.post('/v1/recovery-email/verify', { code: given });
    // Four wrong tries are allowed; the fifth, below, brings the lock of 600 seconds.
    for (let count = 0; count < 4; count += 1) await verify(wrong(code));
    expect((await verify(wrong(code))).body).toMatchObject({ error: 'Too many attempts', retry_after: 600 });
    // Even the right code is refused now, because the lock is looked at before the code can help.
    expect((await verify(code)).body.error).toBe('Too many attempts');
  });
});

test('a forgotten password can be reset by mail, with the second factor and new keys', async () => {
  const client = service.client();
  await client.post('/v1/auth/recovery-email/initiate', { username: 'carol' }, await client.ticket());
  const code = await codeOf('carol');
  // `more` adds the token, so the same code can be sent first without it and then with it.
  const verify = (more: object) =>
    client.post('/v1/auth/recovery-email/verify-code', { username: 'carol', code, ...more });
  // This refusal must not spend the mailed code, since the next call sends it again and has to
  // succeed.
  expect((await verify({})).body.error).toBe('2fa token is required');
  const { resetToken } = (await verify({ token2fa: totpCode('JBSWY3DPEHPK3PXP', Date.now()) })).body;
  // Each call fetches a new ticket, so the second call differs from the first only in that its
  // reset token is used up.
  const reset = async () =>
    client.post(
      '/v1/auth/recovery-email/reset-password',
      {
        username: 'carol',
        resetToken,
        newPassword: sha256Hex('new'),
        encryptedSeedPhrase: `${'0'.repeat(32)}:${'0'.repeat(32)}`,
        xpub: BOB.xpub,
        publicKey: BOB.publicKey,
      },
      await client.ticket(),
    );
  expect((await reset()).status).toBe(200);
  expect((await reset()).body.error).toBe('Invalid request');
  // The keys of bob serve as the new keys of carol, which makes the change visible in the public
  // lookup.
  const { body } = await alice.get('/v1/addresses/public-key?address=carol@vorlix.example');
  expect(body.publicKey).toBe(BOB.publicKey);
});

test('a new password can be set with the recovery phrase', async () => {
  const client = service.client();
  const newPassword = sha256Hex('new');
  const encryptedSeedPhrase = `${'0'.repeat(32)}:${'0'.repeat(32)}`;
  // The signature covers the username, the new password hash and the encrypted phrase, joined in
  // this order without a separator. It is made with the key that comes from `phrase`.
  const recover = async (phrase: string) =>
    client.post(
      '/v1/auth/recovery',
      {
        username: 'bob',
        newPassword,
        encryptedSeedPhrase,
        signature: signText(`bob${newPassword}${encryptedSeedPhrase}`, await accountNode(phrase)),
      },
      await client.ticket(),
    );
  // The phrase of carol is a real one, so the signature is well formed but belongs to the wrong
  // key.
  expect((await recover(CAROL.phrase)).body.error).toBe('Invalid signature');
  expect((await recover(BOB.phrase)).status).toBe(200);
  expect((await client.signIn('bob', { password: newPassword })).status).toBe(200);
});

test('an authenticator is set up with its code and removed with the phrase', async () => {
  // The code that confirms the setup is computed from the secret in this answer.
  const { secret } = (await alice.post('/v1/auth/2fa/totp')).body;
  const confirm = (token: string) =>
    alice.send('PUT', '/v1/auth/2fa/totp', { body: { token, keepRequired2fa: true } });
  const right = totpCode(secret, Date.now());
  expect((await confirm(wrong(right))).body.error).toBe('Invalid 2fa token');
  expect((await confirm(right)).status).toBe(200);
  // This takes a new client, because the token is asked for at sign-in and alice already has a
  // session.
  expect((await service.client().signIn('alice')).body.error).toBe('2fa token is required');

  const node = await accountNode(ALICE.phrase);
  // `issuedAt` is sent in the body and is also part of the signed text; the two must be the same
  // number.
  const remove = async (issuedAt: number) =>
    alice.send('DELETE', '/v1/auth/2fa/totp', {
      body: { username: 'alice', issuedAt, signature: signText(`totp:resetalice${issuedAt}`, node) },
      headers: await alice.ticket(),
    });
  // The key is right here, but the signature is 301 seconds old. The next call differs only in its
  // time and passes.
  expect((await remove(Date.now() - 301_000)).body.error).toBe('Invalid signature');
  expect((await remove(Date.now())).status).toBe(200);
  expect((await remove(Date.now())).body.error).toBe('TOTP is not set up');
});

describe('an address', () => {
  // The default body is a valid request, and `more` replaces single fields, so a refusal can be
  // traced to the field that was changed.
  const create = async (more: object) => {
    const body = {
      name: 'Alice',
      username: 'alice.garden',
      derivePath: 10,
      publicKey: childPublicKey(ALICE.xpub, 10),
      addressType: 'regular-alias',
      ...more,
    };
    return (await alice.post('/v1/addresses', body, await alice.ticket())).body;
  };

  // The public key has to be the child key for `derivePath`: with 11, the key for 10 no longer
  // fits. `abc` already fails the check of the input's form.
  test.each([
    [{ username: 'bob' }, 'Invalid username'],
    [{ username: 'alice..x' }, 'Invalid username'],
    [{ derivePath: 11 }, 'Invalid public key'],
    [{ publicKey: 'abc' }, 'Input validation failed'],
  ])('with %j is refused', async (more, error) => {
    expect((await create(more)).error).toBe(error);
  });

  test('is found only while it is active, and its name is never free again', async () => {
    const { id } = await create({});
    const path = '/v1/addresses/public-key?address=alice.garden@vorlix.example';
    expect((await alice.get(path)).body.publicKey).toBe(childPublicKey(ALICE.xpub, 10));
    // An inactive address gives the same 404 as one that doesn't exist.
    await alice.send('PATCH', `/v1/addresses/${id}`, { body: { active: false } });
    expect((await alice.get(path)).status).toBe(404);
    expect((await alice.send('DELETE', `/v1/addresses/${id}`)).status).toBe(200);
    expect((await create({})).error).toBe('Address already exists');
  });

  test('counts for the limit also after it was deleted', async () => {
    // Each address is deleted before the next is made, so a limit that counted only existing
    // addresses would not be reached.
    for (let number = 0; number < 12; number += 1) {
      const { id } = await create({ username: `garden.${number}` });
      await alice.send('DELETE', `/v1/addresses/${id}`);
    }
    expect((await create({ username: 'one.too.many' })).error).toBe('Alias limit reached');
  });
});

test('a new default signature replaces the old default', async () => {
  const signature = {
    name: 'New',
    content: '<p>A</p>',
    aliases: [],
    isDefault: true,
    appendVorlixSignature: false,
  };
  await alice.post('/v1/signatures', signature);
  const { signatures } = (await alice.get('/v1/signatures')).body;
  // The new signature comes last, after the two seeded ones, and is now the only default.
  expect(signatures.map((entry: { isDefault: boolean }) => entry.isDefault)).toEqual([false, false, true]);
  await alice.post('/v1/signatures', signature);
  // Two seeded signatures and three new ones make five, which is the limit, so the next one is
  // refused.
  await alice.post('/v1/signatures', signature);
  expect((await alice.post('/v1/signatures', signature)).body.error).toBe('Signature limit reached');
});

test('a folder needs a name of its own, and deleting it deletes no mail', async () => {
  expect((await alice.post('/v1/mailboxes', { path: 'travel' })).status).toBe(409);
  expect((await alice.send('PATCH', '/v1/mailboxes/alice-inbox', { body: { path: 'Mine' } })).status).toBe(
    403,
  );
  // The folder still holds mail, so deleting it without `moveTo` is refused.
  expect((await alice.send('DELETE', '/v1/mailboxes/alice-travel')).body.code).toBe('MailboxNotEmpty');
  await alice.send('DELETE', '/v1/mailboxes/alice-travel?moveTo=alice-later');
  const { results } = (await alice.get('/v1/mailboxes')).body;
  // The mail of the deleted folder is now counted in the folder named by `moveTo`.
  expect(results.at(-1)).toMatchObject({ name: 'Later', total: 5 });
});
