/*
 * Runs the request layers and the store against a local service, from sign-in to changes of an
 * account's data. Each test starts with a reset service and a new store, and the account tests
 * then sign in. Results are checked on two sides: in the store's state and in the service's own
 * log of requests. The challenge that the identity gate has to solve is set through the service's
 * development interface.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Vitest runs this block before the static imports, so the service is already up when the modules
 * under test are loaded. For the same reason the helper is imported dynamically inside it.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('../testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { getPublicKeyFromXpub, hashSHA256 } from '@/accounts/keys';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { autoreplyApi } from '@/addresses/autoReply/autoreplyApi';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import { authApi } from '@/auth/authApi';
import { settingApi } from '@/auth/settingApi';
import { userApi } from '@/auth/userApi';
import { composerApi } from '@/mail/outbox/requests/composerApi';
import { registerIdentityCaptcha, runSensitiveAction, solveChallenge } from '../identity/gate';
import { createTestStore } from '../testing/createTestStore';
import { keepCookies } from '../testing/keepCookies';

let store: ReturnType<typeof createTestStore>;
const forgetCookies = keepCookies();

/**
 * Sign-in and the recovery email both send this hash instead of the plain password.
 */
const password = hashSHA256('Vorlix#2024');

async function signIn() {
  const login = {
    isEnterprise: false,
    username: 'alice',
    password,
    deviceId: 'test',
    platform: 'android',
  } as const;
  // unwrap makes a refused login throw, so no test goes on with a session that does not exist. The
  // id from the answer is then registered in the store.
  const session = await store.dispatch(authApi.endpoints.login.initiate(login)).unwrap();
  store.dispatch(userActions.registerAuthSession({ userId: session.id ?? '' }));
  return session;
}

interface LoggedRequest {
  method: string;
  path: string;
  headers: Record<string, string>;
  body: Record<string, unknown>;
  status: number;
}
/**
 * Reads the log from its beginning and keeps exact matches of method and path, in the order in
 * which the service lists them.
 */
async function requestsOf(method: string, path: string): Promise<LoggedRequest[]> {
  const { body } = await service.dev('GET', '/requests?since=0');
  return body.filter((entry: LoggedRequest) => entry.method === method && entry.path === path);
}

beforeAll(() => {
  // Stands in for the user: it fetches the page of a solved captcha and takes the token out of its
  // call to tell. Without a match the answer is null.
  registerIdentityCaptcha(async (siteKey) => {
    const page = await (await fetch(`${service.url}/captcha/solved?sitekey=${siteKey}`)).text();
    return /tell\('(captcha-[^']+)'\)/.exec(page)?.[1] ?? null;
  });
});
// The service is reset before the store is made, so that no data of the previous test can be read
// into the new one.
beforeEach(async () => {
  await service.reset();
  store = createTestStore();
  store.dispatch(userActions.clean());
});
afterAll(async () => {
  forgetCookies();
  await service.close();
});

// Each sign-in must succeed whatever challenge is set, so the proof of work and the captcha are
// really solved here. The first logged sign-in must also carry the headers that name the app and
// its platform.
test.each(['none', 'pow', 'captcha'])('signs in with the challenge "%s"', async (challenge) => {
  await service.dev('POST', '/identity', { challenge });
  expect(await signIn()).toMatchObject({ user: { name: 'Alice Hart' } });
  const [request] = await requestsOf('POST', '/v1/auth/sign-in');
  expect(request?.headers).toMatchObject({
    'x-client-app': 'vorlixmail-mobile',
    'x-client-platform': 'android',
  });
});

describe('an account’s own data', () => {
  // The outer hook runs first, so this signs in to the reset service with the new store.
  beforeEach(signIn);

  test('arrives in the store', async () => {
    // The requests run side by side, so no part of the store may depend on another one's answer
    // having come first.
    await Promise.all([
      store.dispatch(userApi.endpoints.getProfile.initiate({ isMount: true })),
      store.dispatch(userApi.endpoints.getLocalSessions.initiate()),
      store.dispatch(aliasApi.endpoints.getAliases.initiate()),
      store.dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate()),
      store.dispatch(signatureApi.endpoints.getSignatures.initiate()),
      store.dispatch(settingApi.endpoints.getSessions.initiate()),
      store.dispatch(autoreplyApi.endpoints.getAutoreply.initiate()),
      store.dispatch(blacklistApi.endpoints.getSenders.initiate()),
      store.dispatch(blacklistApi.endpoints.getSendersCount.initiate()),
      store.dispatch(composerApi.endpoints.getSuggestions.initiate()),
    ]);
    const { user, alias, signature, settings, blacklist, composer } = store.getState();
    expect(user).toMatchObject({ data: { name: 'Alice Hart' }, isLoading: false, isValidating: false });
    expect(user.accounts).toMatchObject([{ fullName: 'Alice Hart', subscription: 'plus' }]);
    // The service's four addresses agree with the counts checked below: three default ones and one
    // under hideMyMail.
    expect(alias.data.map(({ address }) => address.split('@')[0])).toEqual([
      'alice',
      'sales',
      'news',
      'shoppi-k3v9x2m4q',
    ]);
    expect(alias.hideMyMail).toMatchObject([{ name: 'Shopping' }]);
    expect(alias).toMatchObject({ defaultAliasesCount: 3, currentHmmCount: 1, maxHmmCount: 10 });
    expect(signature.data.map(({ name }) => name)).toEqual(['Work', 'Private']);
    expect(settings).toMatchObject({ autoreply: { enabled: false, message: '' } });
    expect(settings.sessions).toHaveLength(3);
    expect(blacklist).toMatchObject({ data: [{ address: 'spam@offers.example' }], count: 1 });
    expect(composer.suggestions.length).toBeGreaterThan(0);
  });

  test('a profile change is sent every time', async () => {
    const change = { timeFormat: '12h' } as const;
    // Two equal changes are started together, and the log must show both: they may not be merged
    // into one request.
    await Promise.all([
      store.dispatch(userApi.endpoints.updateProfile.initiate(change)).unwrap(),
      store.dispatch(userApi.endpoints.updateProfile.initiate(change)).unwrap(),
    ]);
    expect(await requestsOf('PATCH', '/v1/users/profile')).toHaveLength(2);
  });

  test('changes are sent in the form that the service expects', async () => {
    const { dispatch } = store;
    const signature = {
      name: 'New',
      content: '<p>x</p>',
      aliases: [],
      isDefault: false,
      appendVorlixSignature: true,
    };
    // The steps build on each other: the id from the creation is needed to update and to delete
    // the signature.
    const { id } = await dispatch(signatureApi.endpoints.createSignature.initiate(signature)).unwrap();
    await dispatch(
      signatureApi.endpoints.updateSignature.initiate({ id, ...signature, name: 'Newer' }),
    ).unwrap();
    await dispatch(signatureApi.endpoints.deleteSignature.initiate(id)).unwrap();

    // The update is made from the autoreply in the store, which therefore has to be loaded first.
    await dispatch(autoreplyApi.endpoints.getAutoreply.initiate());
    const autoreply = { ...store.getState().settings.autoreply!, html: '<p>Away</p>', text: 'Away' };
    await dispatch(autoreplyApi.endpoints.updateAutoreply.initiate(autoreply)).unwrap();

    const sender = { address: 'a+b@shop.example', name: '' };
    await dispatch(blacklistApi.endpoints.addSenderToBlacklist.initiate(sender)).unwrap();
    // The new sender is expected at the end of the stored list, with its empty name turned into
    // null. The id needed for the deletion is taken from there.
    const blocked = store.getState().blacklist.data.at(-1);
    expect(blocked).toMatchObject({ address: 'a+b@shop.example', name: null });
    await dispatch(blacklistApi.endpoints.deleteSenderFromBlacklist.initiate(blocked!.id)).unwrap();
    expect(store.getState().blacklist.data).not.toContainEqual(blocked);

    const { secret } = await dispatch(userApi.endpoints.setup2fa.initiate()).unwrap();
    // The secret must be Base32 text, whose alphabet is A to Z and 2 to 7.
    expect(secret).toMatch(/^[A-Z2-7]+$/);
    const recovery = { email: 'alice@backup.example', password };
    // The status is read from the profile in the store, so the profile is loaded before the
    // change.
    await dispatch(userApi.endpoints.getProfile.initiate());
    await dispatch(userApi.endpoints.setRecoveryEmail.initiate(recovery)).unwrap();
    expect(store.getState().user.data?.recoveryEmailStatus).toBe('not_verified');
  });

  test('a draft is stored without the headers of the identity gate', async () => {
    const draft = {
      from: { address: 'alice@vorlix.example', name: 'Alice' },
      cc: [],
      bcc: [],
      subject: 'Hello',
      html: '<p>x</p>',
      attachments: [],
      encryptionType: null,
      identityHeaders: { 'x-context-token': 'spent' },
    };
    await store.dispatch(composerApi.endpoints.saveDraft.initiate(draft)).unwrap();
    // The draft was given a token in identityHeaders; the logged request must not have it among
    // its headers.
    const [request] = await requestsOf('POST', '/v1/messages/drafts/submit');
    expect(request?.headers).not.toHaveProperty('x-context-token');
  });

  test('an address is created through the gate that its flow runs', async () => {
    // The sign-in in the hook has already happened, so the captcha is met only by the steps of
    // this test.
    await service.dev('POST', '/identity', { challenge: 'captcha' });
    const { xpub } = await store.dispatch(userApi.endpoints.getProfile.initiate()).unwrap();
    // The public key is derived at index 20, the same index that derivePath names.
    const alias = {
      name: 'Rowing club',
      username: 'rowing',
      derivePath: 20,
      publicKey: getPublicKeyFromXpub(xpub, 20),
      addressType: 'regular-alias',
    } as const;
    // The gate hands its headers to the callback, which passes them on with the request. unwrap is
    // needed because a failed mutation otherwise resolves with an error object, and the gate would
    // take it for a success.
    const answer = await runSensitiveAction(
      (identityHeaders) =>
        store.dispatch(aliasApi.endpoints.createAlias.initiate({ ...alias, identityHeaders })).unwrap(),
      { solve: solveChallenge },
    );
    expect(answer).toMatchObject({ success: true });
    // Asking about the username just created must give a regular answer and not an error.
    const taken = store.dispatch(
      aliasApi.endpoints.checkDomainAddressAvailability.initiate({ domainId: 'dom_1', username: 'rowing' }),
    );
    expect((await taken).isError).toBe(false);
  });
});
