/*
 * Checks the account state in two ways. The first groups send actions through a real Redux store
 * and then start a second one on the same storage, which shows what was kept: the registry in
 * plain storage, passwords and tokens in the secure store. The later groups call the pure list
 * functions with hand-made entries, where small numbers for `addedAt` and `signedInAt` decide
 * which sessions count as the same. Both storages are shared by all tests, so they are emptied
 * before each one.
 */
import { configureStore } from '@reduxjs/toolkit';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { getSecureItem, getSecureKeys, removeSecureItem, setSecureItem } from '@/platform/secureStore';
import { storage } from '@/platform/storage';
import {
  applyAccountChanges,
  getFirstAccount,
  mergeLocalSessions,
  resolveNextActiveUserId,
  sortAccountsByAddedAt,
} from './accountList';
import { type AuthSession, userActions, userReducer } from './authSlice';
import type { DeviceAccount, LocalSessionRecord, UserProfile } from './types';
import { userSelectors } from './userSelectors';

/** Each call starts the application again on the same device. */
function start() {
  // The new store takes its first state from storage. Nothing is awaited between two starts, so a
  // change must be stored by the time `dispatch` returns.
  return configureStore({ reducer: { user: userReducer } });
}

/**
 * `more` is spread last, so an explicit `undefined` takes a default away: `{ password: undefined
 * }` signs in without a password.
 */
const signIn = (userId: string, more: Partial<AuthSession> = {}) =>
  userActions.registerAuthSession({
    userId,
    mainAddress: `${userId}@vorlix.example`,
    encryptedSeedPhrase: `phrase of ${userId}`,
    password: `password of ${userId}`,
    ...more,
  });

const profile = (id: string, more: Partial<UserProfile> = {}) =>
  ({ id, name: `Name of ${id}`, address: `${id}@vorlix.example`, ...more }) as UserProfile;

const userIds = (accounts: readonly DeviceAccount[]) => accounts.map((account) => account.userId);

// The secure store is separate from plain storage, and `clearAll` is called on the plain one, so
// its keys are removed one by one.
beforeEach(() => {
  storage.clearAll();
  for (const key of getSecureKeys()) removeSecureItem(key);
});

describe('after a restart', () => {
  test('accounts, the active one and its values come back; secrets never lie in plain storage', () => {
    const store = start();
    store.dispatch(signIn('alice', { xpub: 'xpub-a' }));
    store.dispatch(signIn('bob', { accessToken: 'token-b' }));
    // Bob signed in last and is active until here. Switching back must also replace his token,
    // which is why `token` is expected to be null and not `token-b`.
    store.dispatch(userActions.switchAccount('alice'));

    const { user } = start().getState();
    expect(user).toEqual(store.getState().user);
    expect(user).toMatchObject({
      activeUserId: 'alice',
      phrases: 'phrase of alice',
      xpub: 'xpub-a',
      password: 'password of alice',
      token: null,
    });
    // Reads every plain value, whatever its key, so a secret would also be noticed under a key
    // that this test doesn't know.
    const plain = storage.getAllKeys().map((key) => storage.getString(key));
    expect(plain.join()).not.toMatch(/password of|token-b/);
  });

  test('secrets that could not be read at a start are there at the next one', () => {
    start().dispatch(signIn('alice', { accessToken: 'tk' }));
    const [key = ''] = getSecureKeys();
    const secrets = getSecureItem(key) ?? '';
    // The order matters: the secrets are missing while the store starts and are back before the
    // next change is stored. Storing that change must not overwrite them with the empty values
    // that this store knows.
    removeSecureItem(key);
    const store = start();
    setSecureItem(key, secrets);
    store.dispatch(userActions.setData(profile('alice')));
    expect(start().getState().user).toMatchObject({ password: 'password of alice', token: 'tk' });
  });

  test('nothing of the accounts is stored after signing out', () => {
    const store = start();
    store.dispatch(signIn('alice'));
    // `isLoading` doesn't belong to an account, so it has to survive the `clean` below.
    store.dispatch(userActions.setIsLoading(true));
    store.dispatch(userActions.clean());
    expect(store.getState().user).toMatchObject({
      accounts: [],
      activeUserId: null,
      password: null,
      isLoading: true,
    });
    // Expects no keys at all, so an empty registry left behind would fail as well.
    expect([...storage.getAllKeys(), ...getSecureKeys()]).toEqual([]);
  });

  // Covers text that isn't JSON, an object instead of a list, a list whose entries aren't
  // accounts, and a bare null.
  test.each(['{', '{}', '[null, 5]', 'null'])('a registry of "%s" reads as no accounts', (text) => {
    storage.set('vorlix-auth-accounts', text);
    expect(start().getState().user.accounts).toEqual([]);
  });

  test('damaged fields of an account are dropped, the others kept', () => {
    // `fullName` has the wrong type, `mainAddress` is null and `addedAt` is missing. The first two
    // are dropped, and the last reads as 0, which sorts the account as the oldest.
    const account = {
      userId: 'alice',
      isEnterpriseUser: false,
      fullName: 5,
      mainAddress: null,
      xpub: 'xpub',
    };
    storage.set('vorlix-auth-accounts', JSON.stringify([account]));
    expect(start().getState().user.accounts).toEqual([
      { userId: 'alice', isEnterpriseUser: false, xpub: 'xpub', addedAt: 0 },
    ]);
  });

  test('the session of a version with one account is taken over, its secrets into the secure store', () => {
    storage.set('vorlix-token', 'old token');
    storage.set('vorlix-password', 'old password');
    storage.set('vorlix-phrases', 'old phrase');
    const store = start();
    // The old keys hold no user id, so the session is active without one: `activeUserId` is null,
    // yet the user counts as signed in.
    expect(store.getState().user).toMatchObject({
      activeUserId: null,
      token: 'old token',
      password: 'old password',
      phrases: 'old phrase',
    });
    expect(userSelectors.isAuthenticated(store.getState())).toBe(true);
    expect(storage.getAllKeys()).not.toContain('vorlix-token');
    expect(storage.getAllKeys()).not.toContain('vorlix-password');
    // The old token and password keys are gone by now, so an equal state proves that their values
    // were stored in the new form.
    expect(start().getState()).toEqual(store.getState());
  });

  test('secrets that an older registry held in plain move as well', () => {
    const account = {
      userId: 'alice',
      isEnterpriseUser: false,
      addedAt: 1,
      password: 'pw',
      accessToken: 'tk',
    };
    storage.set('vorlix-auth-accounts', JSON.stringify([account]));
    // No active id was stored, so the only account becomes the active one.
    expect(start().getState().user).toMatchObject({ activeUserId: 'alice', password: 'pw', token: 'tk' });
    // Starting is enough to move the secrets; no action has been dispatched.
    expect(storage.getString('vorlix-auth-accounts')).not.toMatch(/pw|tk/);
  });

  test('the stored token "null" is no session', () => {
    // A non-empty string would otherwise pass for a token and create an account.
    storage.set('vorlix-token', 'null');
    expect(start().getState().user).toMatchObject({ accounts: [], token: null });
  });
});

describe('signing in', () => {
  test('to the same account again replaces its entry and keeps its age', () => {
    const store = start();
    store.dispatch(signIn('alice', { accessToken: 'old' }));
    const [before] = store.getState().user.accounts;
    store.dispatch(signIn('bob'));
    // This sign-in brings neither a password nor a token. Both must end up null instead of being
    // inherited from the earlier session.
    store.dispatch(signIn('alice', { password: undefined }));
    const { accounts, password, token } = store.getState().user;
    expect(userIds(accounts)).toEqual(['alice', 'bob']);
    expect(accounts[0]?.addedAt).toBe(before?.addedAt);
    expect([password, token]).toEqual([null, null]);
  });

  test('with a clock that was set back still adds the account as the newest', () => {
    // The owner arrives at 5000. With the clock at 1000, `getArrival` gives the guest max(1000,
    // 5001) = 5001 and the other one 5002, so the order of arrival holds.
    vi.useFakeTimers({ now: 5_000 });
    const store = start();
    store.dispatch(signIn('owner'));
    vi.setSystemTime(1_000);
    for (const userId of ['guest', 'other']) store.dispatch(signIn(userId));
    const { accounts } = start().getState().user;
    // Restored before the expectations, so that a failing one doesn't leave the fake clock to
    // later tests.
    vi.useRealTimers();
    expect(userIds(sortAccountsByAddedAt(accounts))).toEqual(['owner', 'guest', 'other']);
    expect(getFirstAccount(accounts)?.userId).toBe('owner');
  });

  test('to a known address with a new id replaces its account', () => {
    const store = start();
    store.dispatch(signIn('old', { mainAddress: 'a@x.example' }));
    // The id is unknown, so the entry is found by its main address and takes over the new id.
    store.dispatch(signIn('new', { mainAddress: 'a@x.example' }));
    expect(userIds(store.getState().user.accounts)).toEqual(['new']);
  });

  test('to a sixth account removes the first one', () => {
    const store = start();
    for (const userId of ['1', '2', '3', '4', '5', '6']) store.dispatch(signIn(userId));
    expect(userIds(store.getState().user.accounts)).toEqual(['2', '3', '4', '5', '6']);
    // Each account has one entry in the secure store, so five keys show that the secrets of the
    // removed account went with it.
    expect(getSecureKeys()).toHaveLength(5);
  });

  test('without an id changes no other account, and the id follows later', () => {
    const store = start();
    store.dispatch(signIn('alice'));
    // The empty id stands for a session whose user isn't known yet, and `activeUserId` is null for
    // it. It must not be taken for Alice's, whose password is checked below.
    store.dispatch(signIn('', { mainAddress: undefined, accessToken: 'tk', password: 'new' }));
    expect(store.getState().user).toMatchObject({ activeUserId: null, token: 'tk', password: 'new' });
    expect(store.getState().user.accounts[0]?.password).toBe('password of alice');
    expect(start().getState().user).toMatchObject({ activeUserId: null, token: 'tk', password: 'new' });

    // The profile names the session: the entry with the empty id becomes Bob's and keeps its token
    // and password.
    store.dispatch(userActions.setData(profile('bob')));
    const { user } = store.getState();
    expect(userIds(user.accounts)).toEqual(['alice', 'bob']);
    expect(user).toMatchObject({ activeUserId: 'bob', token: 'tk', password: 'new' });
    // The profile in `data` isn't stored, so it is the one part that a restart loses.
    expect(start().getState().user).toEqual({ ...user, data: null });
  });
});

describe('an answer that names an account', () => {
  test('gives a session its id, also if the device had that account already', () => {
    const store = start();
    store.dispatch(signIn('alice', { isEnterpriseUser: true }));
    store.dispatch(signIn('', { mainAddress: undefined, accessToken: 'tk', password: 'new' }));
    // Now two entries mean Alice. One remains, with the secrets of the session just named and the
    // enterprise flag of the entry that was there before.
    store.dispatch(userActions.adoptActiveUserId('alice'));
    const { accounts, ...user } = store.getState().user;
    expect(userIds(accounts)).toEqual(['alice']);
    expect(accounts[0]?.isEnterpriseUser).toBe(true);
    expect(user).toMatchObject({ activeUserId: 'alice', token: 'tk', password: 'new' });
  });

  test('adds an unknown account, but never removes one from a full device', () => {
    const store = start();
    store.dispatch(signIn('1'));
    // The active session already has an id, so this adds a second account. It starts without
    // secrets, and those of the first must not show through.
    store.dispatch(userActions.adoptActiveUserId('2'));
    expect(store.getState().user).toMatchObject({ activeUserId: '2', password: null, phrases: null });
    for (const userId of ['3', '4', '5']) store.dispatch(signIn(userId));
    // The device is full with five accounts. Unlike a sign-in, which would push out the first one,
    // this changes nothing and leaves `5` active.
    store.dispatch(userActions.adoptActiveUserId('6'));
    expect(store.getState().user.activeUserId).toBe('5');
    expect(userIds(store.getState().user.accounts)).toEqual(['1', '2', '3', '4', '5']);
  });
});

test('a profile updates names and keys, never the password; that of an unknown account changes nothing', () => {
  const store = start();
  store.dispatch(signIn('alice'));
  store.dispatch(
    userActions.setData(
      profile('alice', { encryptedSeedPhrase: 'newer', subscriptions: { plus: true }, isEnterprise: true }),
    ),
  );
  const { user } = store.getState();
  expect(user).toMatchObject({ phrases: 'newer', password: 'password of alice' });
  expect(user.accounts[0]).toMatchObject({
    fullName: 'Name of alice',
    subscription: 'plus',
    isEnterpriseUser: true,
  });

  store.dispatch(
    userActions.setData(profile('alice', { subscriptions: { plus: true }, isEnterprise: true })),
  );
  // `toBe` compares the reference: a profile with nothing new must leave the very same list, so
  // that whatever depends on it sees no change.
  expect(store.getState().user.accounts).toBe(user.accounts);
  store.dispatch(userActions.setData(profile('stranger')));
  expect(store.getState().user.accounts).toBe(user.accounts);
});

test('a profile that was loaded earlier does not bring back the old phrase', () => {
  const store = start();
  store.dispatch(signIn('alice'));
  store.dispatch(userActions.setData(profile('alice', { encryptedSeedPhrase: 'old' })));
  store.dispatch(userActions.setPhrases('new'));
  const { data } = store.getState().user;
  // Hands the store its own profile back with an unrelated field changed. Whatever phrase that
  // profile carries, the one set last has to win.
  store.dispatch(userActions.setData({ ...data!, mailboxPositions: [] }));
  expect(store.getState().user.phrases).toBe('new');
});

test('renewing the cookie session removes the old token', () => {
  const store = start();
  store.dispatch(signIn('alice', { accessToken: 'tk' }));
  store.dispatch(userActions.dropAccountBearer('alice'));
  expect(store.getState().user).toMatchObject({ token: null, password: 'password of alice' });
  // The token must be gone from the secure store too, or the restart would bring it back.
  expect(start().getState().user.token).toBeNull();
});

describe('the service lists its sessions', () => {
  const entry = (userId: string, addedAt: number): DeviceAccount => ({
    userId,
    addedAt,
    fullName: 'stored',
    isEnterpriseUser: false,
    password: `password of ${userId}`,
  });
  // Empty names mean that the service sent none; they don't overwrite stored ones.
  const session = (userId: string, more: Partial<LocalSessionRecord> = {}): LocalSessionRecord => ({
    userId,
    fullName: '',
    mainAddress: '',
    isEnterprise: true,
    unreadMessagesCount: 0,
    ...more,
  });

  test('listed accounts are updated, the others removed, except the active one; none is added', () => {
    const accounts = [entry('a', 1), entry('b', 2), entry('c', 3)];
    // `a` isn't listed but is active, so it stays. `b` is listed and updated. `c` is neither
    // listed nor active, has no token and is the same session as when the list was asked for, so
    // it leaves. `new` and the empty id match no entry and are ignored.
    const merged = mergeLocalSessions(
      { accounts, activeUserId: 'a' },
      [session('new'), session('b', { fullName: 'Bob', unreadMessagesCount: 4 }), session('')],
      accounts,
    );
    expect(userIds(merged)).toEqual(['a', 'b']);
    expect(merged[1]).toMatchObject({
      fullName: 'Bob',
      isEnterpriseUser: true,
      unreadMessagesCount: 4,
      password: 'password of b',
      addedAt: 2,
    });
  });

  test('an account with a token of its own stays, and so does one that signed in since the list was asked for', () => {
    const [a, b, c] = [entry('a', 1), { ...entry('b', 2), accessToken: 'tk' }, entry('c', 3)];
    const device = { accounts: [a, b, c], activeUserId: 'a' };
    // The service lists nothing. `b` stays for its token. `c` began at 2 when the list was asked
    // for and begins at 3 now, so it is a newer session that the answer can't speak about.
    expect(mergeLocalSessions(device, [], [a, b, { ...c, signedInAt: 2 }])).toEqual([a, b, c]);
  });
});

describe('one window stores its change of the list', () => {
  const entry = (userId: string, more: Partial<DeviceAccount> = {}): DeviceAccount => ({
    userId,
    isEnterpriseUser: false,
    addedAt: 1,
    ...more,
  });
  const [a, b, c] = ['a', 'b', 'c'].map((userId) => entry(userId)) as [
    DeviceAccount,
    DeviceAccount,
    DeviceAccount,
  ];
  // Still the session of `a`, as both begin at 1. `again` begins at 5 and therefore counts as
  // another one.
  const renamed = entry('a', { fullName: 'A' });
  const again = entry('a', { signedInAt: 5 });

  // The columns are the stored list, this window's list before and after its change, and the
  // expected result. Where `stored` differs from `before`, another window was at work. In the last
  // case the id changes from empty to `a`: the old entry is removed and the named one appended,
  // which is why it comes after `c`.
  test.each<[string, DeviceAccount[], DeviceAccount[], DeviceAccount[], DeviceAccount[]]>([
    ['adds beside an account that it does not know', [a, c], [a], [a, b], [a, c, b]],
    ['removes only its own', [a, c], [a], [], [c]],
    [
      'changes one field',
      [entry('a', { xpub: 'x' }), c],
      [a],
      [renamed],
      [entry('a', { xpub: 'x', fullName: 'A' }), c],
    ],
    ['brings back no account that has left', [c], [a, c], [renamed, c], [c]],
    ['leaves a session that began elsewhere', [again], [a], [], [again]],
    ['changes no session that began elsewhere', [again], [a], [renamed], [again]],
    ['replaces a session by a new one', [renamed, c], [renamed], [again], [again, c]],
    [
      'names a session',
      [entry('', { addedAt: 7 }), c],
      [entry('', { addedAt: 7 })],
      [entry('a', { addedAt: 7 })],
      [c, entry('a', { addedAt: 7 })],
    ],
  ])('%s', (_case, stored, before, after, expected) => {
    const changed = applyAccountChanges(stored, before, after);
    expect(changed).toEqual(expected);
    // Applying the same change to its own result must alter nothing, so a repeated write neither
    // duplicates an added account nor undoes anything.
    expect(applyAccountChanges(changed, before, after)).toEqual(expected);
  });
});

test.each<[string | null, string[], string | null]>([
  ['a', ['b', 'c'], 'b'],
  ['b', ['a', 'c'], 'c'],
  ['c', ['a', 'b'], 'b'],
  ['c', [], null],
  ['stranger', ['b', 'c'], 'b'],
  [null, ['b', 'c'], 'b'],
])('after %s has left, of %j the next one is %s', (removed, remaining, next) => {
  // The list is out of order on purpose: character codes 97 to 99 make `a` the oldest, so the
  // function has to sort. When `c` leaves, its position 2 is capped at 1 and gives `b`. An unknown
  // or null id has position -1, raised to 0, and gives the oldest remaining account. With none
  // remaining, the result is null.
  const accounts = ['c', 'a', 'b'].map((userId) => ({
    userId,
    isEnterpriseUser: false,
    addedAt: userId.charCodeAt(0),
  }));
  const after = accounts.filter((account) => remaining.includes(account.userId));
  expect(resolveNextActiveUserId(removed, accounts, after)).toBe(next);
});
