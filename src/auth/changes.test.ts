/*
 * Runs sign-up, member activation and account recovery through the shared table of change tests,
 * against a service that runs locally. Each entry tells which request carries the change, how the
 * store makes it, how another client makes a competing one, and how to ask the service whether the
 * first was made. Tokens and the workspace key pass through variables of the module: the prepare
 * steps fill them, and the changes read them later.
 */
import { vi } from 'vitest';

/**
 * Hoisted above the imports, so the service is running before the modules that send requests are
 * loaded.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));

import { NO_ACCOUNT } from '@/accounts/accountGuard';
import { sealSeedForWorkspace } from '@/accounts/keys';
import { runSensitiveAction } from '@/api/identity/gate';
import { testChanges } from '@/api/testing/changeTable';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS, type TestClient } from '../../service/testing/client';
import { totpCode } from '../../service/world/totp';
import { signRecovery } from './credentials/newPassword';
import { buildWalletCredentialsFromPhrase } from './credentials/walletCredentials';
import { activateAccount } from './invitations/activateAccount';
import { restoreWithPhrase, restoreWithToken } from './recovery/restoreAccount';
import { registerAccount } from './signUp/registerAccount';

const password = 'Valley#22';
const NEW_PHRASE = `${'zoo '.repeat(11)}wrong`;
/**
 * The `!` promises a result, so a phrase passed here has to be one that the builder accepts.
 */
const makeKeys = (phrase = NEW_PHRASE, chosen = password) =>
  buildWalletCredentialsFromPhrase(phrase, chosen)!;
/**
 * The two sets differ in phrase and password. What the service has stored therefore shows which of
 * two competing requests it took.
 */
const keys = makeKeys();
const otherKeys = makeKeys(`${'abandon '.repeat(11)}about`, 'Meadow#1');

/** A wizard for another account than the one on screen. It shows nothing of what the service has. */
const wizardFor = (login: string, path: string, { encryptedSeedPhrase } = keys) => ({
  method: 'POST',
  path: `${path}$`,
  shown: () => null,
  held: () => null,
  // Compares the stored seed phrase with that of the keys under test. If the other client's
  // request was taken instead, or there is no profile yet, the values differ and the answer is
  // false.
  isMade: async () => {
    const { body } = await service.dev('GET', `/state?user=${login}`);
    return body.profile?.encryptedSeedPhrase === encryptedSeedPhrase;
  },
});
const DEVICE = { deviceId: 'tablet', platform: 'android' };

const register = ({ dispatch }: StoreAccess) => {
  const registration = { firstName: 'Nora', email: 'nora.field@vorlix.example', password, keys };
  // The solver resolves to null at once, so no step waits for input from a user.
  const run = <Result>(request: Parameters<typeof runSensitiveAction<Result>>[0]) =>
    runSensitiveAction(request, { solve: async () => null });
  return dispatch(registerAccount(registration, NO_ACCOUNT, run));
};
const registerElsewhere = async (device: TestClient) => {
  // The request carries the hash under the name `password`, so it is taken out of the key set; the
  // other fields go along under their own names.
  const { hashedPassword, ...others } = otherKeys;
  // The username is the one by which the new account is looked up, so both sign-ups compete for
  // the same name.
  const body = { name: 'Nora', username: 'nora.field', password: hashedPassword, ...others, ...DEVICE };
  await device.post('/v1/auth/sign-up', body, await device.ticket());
};

let workspacePublicKey = '';
let accessToken = '';
/** Noah signs in with the one-time password from his administrator. */
const signInOnce = async () => {
  const device = service.client();
  // The one-time password is hashed in the same way as a chosen one. Of this key set, the hash
  // alone is used.
  const { hashedPassword } = makeKeys(NEW_PHRASE, 'ABCD-EFGH-JKLM-NPQR');
  const signIn = { isEnterprise: true, email: 'noah@acme.example', password: hashedPassword, ...DEVICE };
  const { body } = await device.post('/v1/auth/sign-in', signIn, await device.ticket());
  // The parentheses are needed: a statement that starts with a brace would be read as a block and
  // not as an assignment.
  ({ workspacePublicKey, accessToken } = body);
};
/**
 * Takes the context as a function, because the table is built before signInOnce has run. Values
 * read at that point would still be empty strings.
 */
const activate = (getContext: () => object) => ({
  escrow: true,
  prepare: signInOnce,
  change: ({ dispatch }: StoreAccess) => {
    const context = { email: 'noah@acme.example', ...getContext() };
    return dispatch(activateAccount({ context, phrase: NEW_PHRASE, password, keys }, NO_ACCOUNT));
  },
  // The competing client accepts the invitation in both cases, even where the tested change uses
  // the one-time password. It needs the workspace key, so signInOnce has to come first.
  elsewhere: async () => {
    const { hashedPassword, ...others } = otherKeys;
    const encryptedByWorkspaceKeySeedPhrase = sealSeedForWorkspace('other', workspacePublicKey);
    const copy = { workspacePublicKey, encryptedByWorkspaceKeySeedPhrase };
    const body = { token: 'invite-noah', password: hashedPassword, ...others, ...DEVICE, ...copy };
    await service.client().post('/v1/auth/invite/accept', body);
  },
});

const { phrase } = ACCOUNTS.carol;
/**
 * A restore by phrase keeps the phrase, so these keys combine the account's existing one with the
 * new password.
 */
const restoredKeys = makeKeys(phrase);
const CAROL = { account: { userId: '', username: 'carol' }, wizard: NO_ACCOUNT };
let resetToken = '';
/**
 * The steps build on each other: the first request leads to a mailed code, the service's
 * development route reveals it, and the last request exchanges it for the reset token.
 */
const proveAddress = async () => {
  const device = service.client();
  await device.post('/v1/auth/recovery-email/initiate', { username: 'carol' }, await device.ticket());
  const { code } = (await service.dev('GET', '/codes?login=carol')).body;
  // Computed just before it is sent, because a time-based code soon expires.
  const token2fa = totpCode('JBSWY3DPEHPK3PXP', Date.now());
  const proof = { username: 'carol', code, token2fa };
  ({ resetToken } = (await device.post('/v1/auth/recovery-email/verify-code', proof)).body);
};

// The new account is looked up by its username, since its id isn't known beforehand; the others
// are looked up by id.
testChanges(service, {
  'a new account': {
    ...wizardFor('nora.field', '/v1/auth/sign-up'),
    change: register,
    elsewhere: registerElsewhere,
  },
  'a member activated by invitation': {
    ...wizardFor('u_noah', '/v1/auth/invite/accept'),
    ...activate(() => ({ inviteToken: 'invite-noah' })),
  },
  'a member activated by one-time password': {
    ...wizardFor('u_noah', '/v1/auth/member/activate'),
    ...activate(() => ({ workspacePublicKey, accessToken })),
  },
  'a password restored by phrase': {
    ...wizardFor('u_carol', '/v1/auth/recovery', restoredKeys),
    change: ({ dispatch }) => dispatch(restoreWithPhrase({ ...CAROL, phrase, keys: restoredKeys })),
    elsewhere: async (device) => {
      // Same phrase, other password: both requests can prove ownership of the account, yet they
      // bring different keys.
      const request = signRecovery({ username: 'carol' }, phrase, makeKeys(phrase, 'Meadow#1'));
      await device.post('/v1/auth/recovery', request, await device.ticket());
    },
  },
  'new keys by a mailed code': {
    ...wizardFor('u_carol', '/v1/auth/recovery-email/reset-password'),
    prepare: proveAddress,
    // resetToken is read when the change runs, after proveAddress has filled it.
    change: ({ dispatch }) => dispatch(restoreWithToken({ ...CAROL, phrase: NEW_PHRASE, keys }, resetToken)),
    // Sends the same reset token with other keys, so both requests rest on one proof of the
    // address.
    elsewhere: async (device) => {
      const { hashedPassword, ...others } = otherKeys;
      const body = { username: 'carol', resetToken, newPassword: hashedPassword, ...others };
      await device.post('/v1/auth/recovery-email/reset-password', body, await device.ticket());
    },
  },
});
