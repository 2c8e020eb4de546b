/*
 * Runs address creation and key unlocking through a test store against a local service, so that
 * requests, gate, store and outcome are checked together. Each test starts from a reset service
 * with alice signed in and her profile loaded. Trouble is made either in the store, by taking away
 * the key or password, or in the service, by adding a rule that changes how it answers. The tests
 * then compare the outcome with what the store lists and, in some cases, with the service's log of
 * requests.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Hoisted above the static imports, so the service is running before the modules under test are
 * evaluated. That is also why `startLocalService` comes from a dynamic import: a static one
 * wouldn't be ready here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { runSensitiveAction, solveChallenge } from '@/api/identity/gate';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { IdentityHeaders } from '@/api/types';
import { authApi } from '@/auth/authApi';
import { userApi } from '@/auth/userApi';
import { XPUB_UNLOCKS } from './creationHosts';
import { type AddressWish, submitAliasCreation } from './submitAliasCreation';
import { unlockAccountXpub } from './unlockAccountXpub';

const PASSWORDS = { alice: 'Vorlix#2024', bob: 'Harbour!77', 'mia@acme.example': 'Lantern&88' };

let store: ReturnType<typeof createTestStore>;
const forgetCookies = keepCookies();
afterAll(async () => {
  forgetCookies();
  await service.close();
});

/**
 * Logs in with the hashed password but registers the session with the plain one, since
 * `unlockAccountXpub` and the creation work with the password as typed. A name with an at sign
 * logs in as an enterprise member by email, any other by username.
 */
async function signIn(username: keyof typeof PASSWORDS) {
  const password = PASSWORDS[username];
  const name = username.includes('@')
    ? ({ isEnterprise: true, email: username } as const)
    : ({ isEnterprise: false, username } as const);
  const login = { ...name, password: hashSHA256(password), deviceId: 'test' };
  const session = await store
    .dispatch(authApi.endpoints.login.initiate({ ...login, platform: 'android' }))
    .unwrap();
  const { id = '', encryptedSeedPhrase, xpub } = session;
  store.dispatch(userActions.registerAuthSession({ userId: id, encryptedSeedPhrase, xpub, password }));
}

// The order matters: the rules of the last test go first, then the store is replaced, and the
// profile is asked for after the login that it depends on.
beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore();
  store.dispatch(userActions.clean());
  await signIn('alice');
  await store.dispatch(userApi.endpoints.getProfile.initiate());
});

/**
 * Stands in for the `run` of `useSensitiveAction`. The gate's headers are spread last, so they win
 * over `x-user-id` if both name the same header.
 */
const runFor =
  (userId: string) =>
  <Result>(request: (headers: IdentityHeaders) => Promise<Result>) =>
    runSensitiveAction((headers) => request({ 'x-user-id': userId, ...headers }), { solve: solveChallenge });
const run = runFor('u_alice');
const regular: AddressWish = { name: 'Garden', username: 'alice.garden', addressType: 'regular-alias' };
const hidden: AddressWish = { name: 'Shop', username: 'shop-0123456789a', addressType: 'hidden-alias' };

/**
 * An empty string counts as a missing key, because the code under test checks `xpub` for
 * truthiness.
 */
const loseXpub = () => store.dispatch(userActions.setXpub(''));
/**
 * Returns a function, so the rule is added when the trouble is called and not while the table is
 * built.
 */
const refuse = (status: number, body: object) => () =>
  service.dev('POST', '/rules', { method: 'POST', path: '^/v1/addresses', status, body });

/**
 * Each entry is called after sign-in and just before the creation. The last one lets the service
 * create the address and then drops the answer, so the creation has to find out from the list what
 * happened.
 */
const troubles = {
  none: () => {},
  'no extended key': loseXpub,
  'neither key nor password': () => {
    loseXpub();
    store.dispatch(userActions.clearPassword());
  },
  'a refused captcha': refuse(400, { message: 'Invalid captcha token' }),
  'a refused name': refuse(409, { error: 'Address already exists' }),
  'a blocked device': refuse(403, { code: 'Forbidden' }),
  'no answer': refuse(500, {}),
  'an answer that is lost': () =>
    service.dev('POST', '/rules', { method: 'POST', path: '^/v1/addresses', after: true, drop: true }),
};

const blocked = 'toast: This request was blocked. Please contact support.';
const created = 'created: Hide-my-email created successfully';
/**
 * The expected strings have the form "place: text". The place is `created`, the field under which
 * the text appears, or `toast` for a refusal without a field. Both hosts that use this table have
 * `hasOwnCaptchaText`, so the service's "Invalid captcha token" becomes the longer text.
 */
const sheet = {
  none: created,
  'no extended key': 'toast: Unable to create alias. Try again.',
  'neither key nor password': 'toast: Unable to create alias. Try again.',
  'a refused captcha': 'hmmLabel: Captcha verification failed. Please try again.',
  'a refused name': 'hmmLabel: Address already exists',
  'a blocked device': blocked,
  'no answer': 'hmmLabel: Error creating hide-my-email',
  'an answer that is lost': created,
};

/** What each screen or sheet shows for each trouble. */
describe.each([
  ['mailboxSheet', hidden, sheet],
  ['aliasesScreen', hidden, sheet],
  [
    'createAliasScreen',
    regular,
    {
      none: 'created: New alias has been created',
      'no extended key': 'created: New alias has been created',
      'neither key nor password': 'toast: Failed to create alias',
      'a refused captcha': 'toast: Invalid captcha token',
      'a refused name': 'toast: Address already exists',
      'a blocked device': blocked,
      'no answer': 'toast: Failed to create alias',
      'an answer that is lost': 'created: New alias has been created',
    },
  ],
  [
    'hideMyEmailSheet',
    hidden,
    {
      none: created,
      'no extended key': created,
      'neither key nor password': 'toast: Password required. Please close and try again.',
      'a refused captcha': 'hmmLabel: Invalid captcha token',
      'a refused name': 'hmmLabel: Address already exists',
      'a blocked device': blocked,
      'no answer': 'hmmLabel: Error creating hide-my-email',
      'an answer that is lost': created,
    },
  ],
] as const)('an address created from "%s"', (host, wish, answers) => {
  test.each(Object.entries(answers))('%s: %s', async (trouble, expected) => {
    await troubles[trouble as keyof typeof troubles]();
    const outcome = await store.dispatch(submitAliasCreation(host, wish, run));
    // A refusal without `field` counts as a toast: `{ kind: 'refused', text: 'X' }` becomes
    // "toast: X", and with `field: 'hmmLabel'` it becomes "hmmLabel: X".
    const place = outcome.kind === 'refused' ? (outcome.field ?? 'toast') : outcome.kind;
    expect(`${place}: ${'text' in outcome && outcome.text}`).toBe(expected);
    // Compares only the start, because the listed address goes on after the local part. The list
    // must agree with the outcome both ways: a refused address must not appear in it.
    const isListed = store.getState().alias.data.some(({ address }) => address.startsWith(wish.username));
    expect(isListed).toBe(outcome.kind === 'created');
  });
});

// Mia's profile is asked for again with `ASK_SERVICE`, because the availability check reads
// `domainId` from the profile and is skipped without one.
test('a member sees at the field that an address is taken in the organisation', async () => {
  await signIn('mia@acme.example');
  await store.dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  const create = (username: string) =>
    store.dispatch(submitAliasCreation('mailboxSheet', { ...regular, username }, runFor('u_mia')));
  const taken = { kind: 'refused', field: 'username', text: 'This address is already taken' };
  expect(await create('adam')).toEqual(taken);
  // The refusal came from the availability check, before any creation was sent.
  expect(await service.log()).not.toContain('POST /v1/addresses');
  // With the check itself failing, the creation must go on, since the service decides again when
  // it creates the address.
  await service.dev('POST', '/rules', { path: 'address-availability', status: 500 });
  expect(await create('mia.garden')).toMatchObject({ kind: 'created' });
});

// The rule answers with an error after the address was created. The creation has to look for its
// `derivePath` in the list and must not take the status at its word.
test.each([409, 504])(
  'an address that was created counts as created even if the answer is %i',
  async (status) => {
    await service.dev('POST', '/rules', { method: 'POST', path: '^/v1/addresses', after: true, status });
    expect(await store.dispatch(submitAliasCreation('createAliasScreen', regular, run))).toMatchObject({
      kind: 'created',
    });
  },
);

test.each([
  ['is saved', null, 'New alias has been created', 'For the beds'],
  [
    'is saved although the answer is lost',
    { after: true, drop: true },
    'New alias has been created',
    'For the beds',
  ],
  [
    'is reported as not saved',
    { status: 400 },
    'New alias has been created, but its description wasn’t saved',
    null,
  ],
])('the description of a new address %s', async (_, fate, text, note) => {
  // The rule applies to PATCH alone, so the address is created normally and just the second
  // request, which saves the description, meets the trouble.
  if (fate) await service.dev('POST', '/rules', { method: 'PATCH', path: '^/v1/addresses', ...fate });
  const wish = { ...regular, note: 'For the beds' };
  expect(await store.dispatch(submitAliasCreation('createAliasScreen', wish, run))).toMatchObject({
    kind: 'created',
    text,
  });
  // The new address is the last in the list. It stays there, active and with its name, even when
  // the description was refused.
  expect(store.getState().alias.data.at(-1)).toMatchObject({ name: 'Garden', note, active: true });
});

// Both creations start before either has ended. If they read the same list of used paths, they
// would derive the same key, and the set would hold five paths instead of six.
test('two addresses created at once get different keys', async () => {
  const create = (username: string) =>
    store.dispatch(submitAliasCreation('mailboxSheet', { ...regular, username }, run));
  await Promise.all([create('alice.one'), create('alice.two')]);
  const paths = store.getState().alias.data.map(({ derivePath }) => derivePath);
  expect(paths).toHaveLength(6);
  expect(new Set(paths).size).toBe(6);
});

// Holds the creation request open, makes bob active and then releases it. The request must still
// carry alice's id and succeed, while bob's list stays empty and isn't fetched on her behalf.
test('an address belongs to the account that asked for it, even if another one is active by then', async () => {
  const { body: rule } = await service.dev('POST', '/rules', {
    method: 'POST',
    path: '^/v1/addresses',
    hold: true,
  });
  const creation = store.dispatch(submitAliasCreation('mailboxSheet', regular, run));
  // Waits for the gate's identity call, which follows the last account check in `send`. A switch
  // before that check would mean that no request is sent at all.
  await expect.poll(async () => (await service.log()).includes('POST /identity/v1/collect')).toBe(true);
  await signIn('bob');
  switchActiveAccount(store.dispatch, 'u_bob');
  await service.dev('DELETE', `/rules/${rule.id}`);
  expect(await creation).toEqual({ kind: 'left' });
  expect(store.getState().alias.data).toEqual([]);
  expect(await service.log()).not.toContain('GET /v1/addresses');
  const { body } = await service.dev('GET', '/requests');
  const request = body.find((entry: { method: string; path: string }) => entry.path === '/v1/addresses');
  expect(request).toMatchObject({ status: 200, headers: { 'x-user-id': 'u_alice' } });
});

describe('unlocking the extended public key', () => {
  const unlock = (password: string, place: keyof typeof XPUB_UNLOCKS = 'mailboxSheet') =>
    store.dispatch(unlockAccountXpub(XPUB_UNLOCKS[place], password));
  const user = () => store.getState().user;

  // Both the key and the password are taken away first, so finding them in the store afterwards
  // shows that the unlock put them there.
  test('restores it on the device and in the profile', async () => {
    const { xpub } = user();
    loseXpub();
    store.dispatch(userActions.clearPassword());
    expect(await unlock(PASSWORDS.alice)).toEqual({ kind: 'unlocked' });
    expect(user()).toMatchObject({ xpub, password: PASSWORDS.alice });
    expect(await service.log()).toContain('PATCH /v1/users/profile');
  });

  // The password differs from the right one in its last digit. The stored password is cleared too,
  // so that it isn't tried again.
  test('forgets a password that does not decrypt the seed phrase', async () => {
    loseXpub();
    expect(await unlock('Vorlix#2025')).toMatchObject({ kind: 'wrong-password' });
    expect(user()).toMatchObject({ xpub: '', password: null });
  });

  test.each([
    ['mailboxSheet', 'Failed to create xpub. Please try again.'],
    ['aliasesScreen', 'Failed to prepare alias creation. Please try again.'],
  ] as const)('fails for a damaged seed phrase, from "%s": %s', async (place, text) => {
    loseXpub();
    // The password is right here, so it must survive: only the `wrong-password` branch clears it.
    // The text comes from `failureText` of the place that asked.
    store.dispatch(userActions.setPhrases('damaged'));
    expect(await unlock(PASSWORDS.alice, place)).toEqual({ kind: 'failed', text });
    expect(user().password).toBe(PASSWORDS.alice);
  });
});
