/*
 * Plays through the ways into an account: password, second factor, phrase, one-time password,
 * invitation and sign-up. The tests share one service and its state, so their order counts: failed
 * attempts add up, a used backup code stays used, and the check for a missing escrow key has to
 * come before the resets that provide one. Many requests also need a ticket, fetched anew for each
 * call and passed as headers.
 */
import { describe, expect, test } from 'vitest';
import { accountNode, decryptText, passwordKey, seal, sha256Hex, signText } from '../../keys';
import { ALICE, CAROL, ESCROW, NOAH } from '../../seed/accounts';
import { startFreshService } from '../../testing/freshService';
import { totpCode } from '../../world/totp';

const service = await startFreshService();

/**
 * The service receives hashes in place of passwords, so a wrong password must still be a
 * well-formed hash to get past the body check.
 */
const WRONG = sha256Hex('wrong');

describe('a password', () => {
  test('starts a session and decrypts the phrase, and no answer contains a token', async () => {
    const alice = service.client();
    const { body } = await alice.signIn('alice');
    // The full key list is compared, so any field added to the answer, a token for instance, fails
    // here.
    expect(Object.keys(body).sort()).toEqual(['encryptedSeedPhrase', 'id', 'user', 'xpub']);
    // The phrase comes back encrypted, and the key to it is derived from the password on the
    // client's side.
    expect(decryptText(body.encryptedSeedPhrase, passwordKey(ALICE.password))).toBe(ALICE.phrase);
    const profile = await alice.get('/v1/users/profile');
    expect(profile.headers.get('x-user-id')).toBe('u_alice');
    expect(profile.body.subscriptions).toEqual({ plus: true });
  });

  test('that is wrong ten times in a row blocks a personal account for a while and locks a member', async () => {
    const client = service.client();
    // Counts from 1 to 9, so each account has nine failures after the loop and the tenth follows
    // below.
    for (let count = 1; count < 10; count += 1) {
      expect((await client.signIn('bob', { password: WRONG })).body.error).toBe(
        'Incorrect username or password',
      );
      expect((await client.signIn('mia', { password: WRONG })).body.error).toBe(
        'Incorrect email or password',
      );
    }
    // The tenth failure is itself answered with the block; it does not take an eleventh attempt to
    // see it.
    expect((await client.signIn('bob', { password: WRONG })).body).toMatchObject({
      error: 'Too many requests',
      retry_after: 300,
    });
    expect((await client.signIn('mia', { password: WRONG })).status).toBe(403);
    // Moves the clock 301 seconds on, one more than the 300 given in retry_after.
    await service.dev('POST', '/time', { addMs: 301_000 });
    expect((await client.signIn('bob')).status).toBe(200);
    // The right password does not help a locked member, and neither does waiting, unlike bob's
    // block.
    expect((await client.signIn('mia')).body.error).toBe('Sign-in is locked');
  });
});

describe('a second factor', () => {
  test('is required, and the authenticator provides it', async () => {
    const carol = service.client();
    const { status, body } = await carol.signIn('carol');
    expect([status, body.error]).toEqual([401, '2fa token is required']);
    // The refusal names the factors the account accepts, so a client knows what to ask for.
    expect(body.challenge.params.factors).toEqual(['totp', 'backup_code']);
    const token2fa = totpCode('JBSWY3DPEHPK3PXP', Date.now());
    expect((await carol.signIn('carol', { token2fa })).status).toBe(200);
  });

  test('may be a backup code, once', async () => {
    const carol = service.client();
    const backup = { factor2fa: 'backup_code', backupCode: '1111 2222' };
    // One code is left after this one is used, because the count is read once the second factor
    // has been checked.
    expect((await carol.signIn('carol', backup)).body).toMatchObject({
      backupCodeUsed: true,
      backupCodesLeft: 1,
    });
    // The same code again is refused like any wrong one.
    expect((await carol.signIn('carol', backup)).body.error).toBe('Invalid 2fa token');
  });

  test('that is wrong five times in a row blocks for five minutes', async () => {
    const carol = service.client();
    const answers = [];
    for (let count = 0; count < 5; count += 1)
      answers.push(await carol.signIn('carol', { token2fa: '000000' }));
    // The fifth wrong code already gets 429. This limit is lower than the ten failures allowed for
    // passwords.
    expect(answers.map(({ status }) => status)).toEqual([401, 401, 401, 401, 429]);
  });
});

test('a phrase signs in without a second factor', async () => {
  const client = service.client();
  // The text to sign is a parameter so that the test can also make a genuine signature over the
  // wrong text.
  const sign = async (text: string) =>
    client.post(
      '/v1/auth/sign-in-seed',
      {
        mainPublicKey: CAROL.publicKey,
        signature: signText(text, await accountNode(CAROL.phrase)),
        deviceId: 'phone',
        platform: 'android',
      },
      await client.ticket(),
    );
  expect((await sign('something else')).body.error).toBe('Invalid signature');
  // The text that has to be signed is the public key itself. Carol has a second factor, but this
  // route asks for neither a password nor a code.
  expect((await sign(CAROL.publicKey)).body.id).toBe('u_carol');
});

describe('an invited member', () => {
  // Noah is given alice's phrase, xpub and public key as a matching set, which spares the test
  // from deriving keys of its own.
  const phrase = ALICE.phrase;

  // The escrow copy is sealed for the same key that is sent as workspacePublicKey.
  function newKeys() {
    return {
      password: sha256Hex('New#Password1'),
      encryptedSeedPhrase: `${'0'.repeat(32)}:${'0'.repeat(32)}`,
      xpub: ALICE.xpub,
      publicKey: ALICE.publicKey,
      deviceId: 'phone',
      platform: 'android',
      workspacePublicKey: ESCROW.publicKey,
      encryptedByWorkspaceKeySeedPhrase: seal(phrase, ESCROW.publicKey),
    };
  }

  test('waits for the escrow key', async () => {
    // Works only as long as no test has reset the service with an escrow key, so it has to stay
    // ahead of the next two.
    const { status, body } = await service.client().post('/v1/auth/invite/check', { token: NOAH.invitation });
    expect([status, body.error]).toEqual([409, 'Workspace has no escrow key']);
  });

  test('activates with the one-time password, once', async () => {
    // Starts again from the seed accounts, this time with an escrow key in the workspace.
    await service.dev('POST', '/reset', { escrow: true });
    const noah = service.client();
    const signIn = async () =>
      noah.post(
        '/v1/auth/sign-in',
        {
          isEnterprise: true,
          email: NOAH.address,
          password: sha256Hex(NOAH.oneTimePassword),
          deviceId: 'phone',
          platform: 'android',
        },
        await noah.ticket(),
      );
    const { body } = await signIn();
    // A one-time password yields an access token in the body, not a session; the token is good for
    // activation.
    expect(body).toMatchObject({ needChangePassword: true, workspacePublicKey: ESCROW.publicKey });
    const headers = { authorization: `Bearer ${body.accessToken}` };
    const answer = await noah.post('/v1/auth/member/activate', newKeys(), headers);
    expect(answer.body).toEqual({ userId: 'u_noah', domainEmail: NOAH.address });
    // Activation signs the client in, and the escrow copy sent along counts as current.
    expect((await noah.get('/v1/users/profile')).body.escrowSeeds.status).toBe('current');
    // Both ways back are closed after activation: the one-time password no longer signs in, and
    // the access token is spent.
    expect((await signIn()).status).toBe(401);
    expect((await noah.post('/v1/auth/member/activate', newKeys(), headers)).status).toBe(401);
  });

  test('accepts an invitation, once', async () => {
    // Needed again because the test before has activated noah.
    await service.dev('POST', '/reset', { escrow: true });
    // Each call uses a new client, so the second refusal can only come from the invitation and not
    // from a cookie.
    const accept = () =>
      service.client().post('/v1/auth/invite/accept', { token: NOAH.invitation, ...newKeys() });
    expect((await accept()).status).toBe(200);
    expect((await accept()).body.error).toBe('Invitation expired');
  });
});

test('a new account is validated, gets a welcome message and is signed in', async () => {
  const client = service.client();
  const body = {
    name: 'Nina West',
    username: 'nina.west',
    password: sha256Hex('x'),
    encryptedSeedPhrase: `${'0'.repeat(32)}:${'0'.repeat(32)}`,
    xpub: ALICE.xpub,
    publicKey: ALICE.publicKey,
    deviceId: 'phone',
    platform: 'android',
  };
  const register = async (more: object) =>
    client.post('/v1/auth/sign-up', { ...body, ...more }, await client.ticket());
  expect((await register({ username: 'alice' })).body.error).toBe('Username already exists');
  expect((await register({ username: 'Nina' })).body.error).toBe('Invalid username');
  // The name has 31 characters, 30 letters and a dot, and is still accepted.
  const thirtyLetters = { username: `a.${'b'.repeat(29)}` };
  expect((await client.post('/v1/auth/sign-up/check', thirtyLetters)).status).toBe(200);
  // Carol's key is valid by itself but does not derive from alice's xpub.
  expect((await register({ publicKey: CAROL.publicKey })).body.details).toEqual([
    'publicKey must be child 0 of xpub',
  ]);
  // Unknown fields are refused, not dropped silently.
  expect((await register({ identityHeaders: {} })).body.details).toEqual([
    'identityHeaders is not a known field',
  ]);
  // Uses the same username as the two refused attempts before it, which shows that a refused
  // sign-up does not use up the name.
  expect((await register({})).body.results).toEqual({
    id: 'u_nina.west',
    address: 'nina.west@vorlix.example',
  });
  const inbox = await client.get('/v1/mailboxes/nina.west-inbox/messages');
  // The welcome message comes first because it is stored with the later time.
  expect(inbox.body.results.map((row: { templateType: string }) => row.templateType)).toEqual([
    'welcome',
    'aliases',
  ]);
});
