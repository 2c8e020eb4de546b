/*
 * Runs password changes, account deletions and profile changes against a local service, with a
 * real store on the device side. Before each test the service is reset and Bob and Alice are
 * signed in, Alice last, so she is the active account. Tests steer the service with rules that
 * delay, drop, hold or replace answers, then compare three things: the end returned by the thunk,
 * the accounts in the store and the state at the service. Many cases switch to Bob midway to prove
 * that work stays with the account it was started for.
 */
import { afterAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';

/**
 * vi.hoisted runs ahead of the static imports, so the service is already up when the modules below
 * are evaluated. That is also why its own module is loaded with a dynamic import.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { hashSHA256, openSeedPhrase } from '@/accounts/keys';
import { rememberPushToken } from '@/accounts/pushRegistration';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { changeProfile } from '@/auth/changeProfile';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { readProfile } from '@/auth/readProfile';
import { finishBeforeLogout } from '@/auth/signOut/unfinishedWork';
import type { StoreAccess } from '@/store/state';
import { hurryClock } from '@/testing/hurriedClock';
import { ACCOUNTS } from '../../../service/testing/client';
import { changePassword } from './changePassword';
import { ChangePasswordSchema } from './changePasswordSchema';
import { deleteAccount } from './deleteAccount';

const DONE = { kind: 'done' };

let store: StoreAccess;
const getUser = () => store.getState().user;
const getUserIds = () => getUser().accounts.map(({ userId }) => userId);
const signIn = (userId: string, password: string) =>
  store.dispatch(userActions.registerAuthSession({ userId, password, accessToken: `legacy-${userId}` }));
/**
 * The fields combine: drop alone loses the request, while after with drop lets the service carry
 * it out and loses only the answer. times limits how many requests the rule applies to.
 */
const rule = (path: string, more: object) => service.dev('POST', '/rules', { path, ...more });
const exists = async (userId: string) => (await service.dev('GET', `/state?user=${userId}`)).status === 200;

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  // Starts from an empty user state before the sign-ins. Their order matters: the expected lists
  // below name Bob first and Alice second.
  store.dispatch(userActions.clean());
  signIn('u_bob', 'Harbour!77');
  signIn('u_alice', 'Vorlix#2024');
  await store.dispatch(readProfile());
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

describe('a new password', () => {
  // The new password carries a space on both sides on purpose. The tests expect "Fresh#2025" in
  // the store and at the service, so they also prove that the spaces are trimmed.
  const change = (currentPassword = 'Vorlix#2024') =>
    store.dispatch(changePassword({ currentPassword, newPassword: ' Fresh#2025 ' }));
  const getPasswords = () => getUser().accounts.map(({ password }) => password);
  // The phrase is stored encrypted under the password, so a non-null result proves that it was
  // encrypted again with the new one.
  const opensWithNewOne = (phrases: string | null | undefined) =>
    openSeedPhrase(phrases ?? '', 'Fresh#2025') !== null;

  test('replaces the old one on the device and at the service', async () => {
    expect(await change()).toMatchObject({ kind: 'done' });
    expect(getPasswords()).toEqual(['Harbour!77', 'Fresh#2025']);
    expect(opensWithNewOne(getUser().phrases)).toBe(true);
    const answer = await service.client().signIn('alice', { password: hashSHA256('Fresh#2025') });
    expect(answer.status).toBe(200);
  });

  test('can be set before the profile has loaded', async () => {
    // Going to Bob and back empties the loaded profile, which the next expectation confirms before
    // the change is tried.
    switchActiveAccount(store.dispatch, 'u_bob');
    switchActiveAccount(store.dispatch, 'u_alice');
    expect(getUser().data).toBeNull();
    expect(await change()).toMatchObject({ kind: 'done' });
    expect(opensWithNewOne(getUser().phrases)).toBe(true);
  });

  test('has its length checked without surrounding spaces', () => {
    const judge = (newPassword: string) => ChangePasswordSchema.validateField('newPassword', { newPassword });
    // "Abcde1" with two trailing spaces has 8 characters but only 6 count, so it is too short. "
    // Abcdefg1" has 9, of which 8 count, which is enough.
    expect([judge('Abcde1  '), judge(' Abcdefg1')]).toEqual(['Password is too short', null]);
  });

  // Sets the password through a second signed-in client, so this device's store still holds the
  // old password and the phrase encrypted with it.
  const chooseElsewhere = async (password: string) => {
    const elsewhere = await service.signedIn('alice');
    const choice = buildRecoveryRequest({ username: 'alice' }, ACCOUNTS.alice.phrase, password);
    await elsewhere.post('/v1/auth/recovery', choice, await elsewhere.ticket());
  };

  test('can follow one that another device has set without this one knowing', async () => {
    await chooseElsewhere('Other#2026');
    // "Other#2026" doesn't open the phrase stored here, so changePassword has to fall back to
    // openOwnPhrase with the typed password.
    expect(await change('Other#2026')).toMatchObject({ kind: 'done' });
  });

  test('set on another device removes the stored old one here', async () => {
    await chooseElsewhere('Other#2026');
    await store.dispatch(readProfile());
    // Alice's outdated password goes from both places: the active user's field becomes null and
    // her list entry loses its value, while Bob's password stays.
    expect([getUser().password, ...getPasswords()]).toEqual([null, 'Harbour!77', undefined]);
  });

  test('is not sent if the current one is wrong', async () => {
    expect(await change('Vorlix#2025')).toMatchObject({ kind: 'failed' });
    // Checks the log as well as the end, because a failed end alone would not show that the
    // request was withheld.
    expect(await service.log()).not.toContain('POST /v1/auth/recovery');
  });

  // The first two cases differ only in after: with it the service has already taken the new
  // password, so the change must count as done despite the lost answer.
  test.each([
    ['is set although the answer is lost', { after: true, drop: true }, 'done', 'Fresh#2025'],
    ['changes nothing if the request never arrives', { drop: true }, 'failed', 'Vorlix#2024'],
    ['changes nothing if the service refuses it', { status: 400 }, 'failed', 'Vorlix#2024'],
  ])('%s', async (_case, answer, kind, password) => {
    await rule('/v1/auth/recovery', answer);
    expect(await change()).toMatchObject({ kind });
    expect(getPasswords()).toEqual(['Harbour!77', password]);
  });

  test('chosen while another one is being sent is sent after it and wins', async () => {
    // Only the first request is delayed, by 300 ms. If the second didn't wait for it, "Second#2"
    // would be applied last and replace "Third#33".
    await rule('/v1/auth/recovery', { times: 1, delayMs: 300 });
    // Both calls give the original password as the current one, because neither change has
    // finished when the second is made.
    const choose = (newPassword: string) =>
      store.dispatch(changePassword({ currentPassword: 'Vorlix#2024', newPassword }));
    const ends = await Promise.all([choose('Second#2'), choose('Third#33')]);
    expect(ends).toMatchObject([{ kind: 'done' }, { kind: 'done' }]);
    expect(getPasswords()).toEqual(['Harbour!77', 'Third#33']);
    const { status } = await service.client().signIn('alice', { password: hashSHA256('Third#33') });
    expect(status).toBe(200);
  });

  test('belongs to the account for which it was chosen, even if another one is active by then', async () => {
    // Not awaited, so that the switch to Bob happens while the change is still under way.
    const changing = change();
    switchActiveAccount(store.dispatch, 'u_bob');
    expect(await changing).toEqual({ kind: 'left' });
    expect(getUser()).toMatchObject({ activeUserId: 'u_bob', password: 'Harbour!77' });
    // The end is "left", yet Alice's entry has the new password: the end tells that the account is
    // no longer shown, not that the change failed.
    expect(getPasswords()).toEqual(['Harbour!77', 'Fresh#2025']);
  });
});

describe('a deletion', () => {
  /** Holds the answer to a request, calls `happen`, then releases the answer. */
  const interrupt = async (method: string, path: string, happen: () => void) => {
    await rule(path, { method, after: true, hold: true });
    const deletion = store.dispatch(deleteAccount(guardAccount()));
    // Waits until the request is in the service's log, so that happen runs after sending and
    // before the answer, not at some moment in between.
    await expect.poll(() => service.log()).toContain(`${method} ${path}`);
    happen();
    // Removing the rules is what lets the held answer go. Without it the deletion would keep
    // waiting.
    await service.dev('DELETE', '/rules');
    return deletion;
  };
  const showBob = () => switchActiveAccount(store.dispatch, 'u_bob');
  const isPushOn = async (userId: string) =>
    (await service.dev('GET', `/state?user=${userId}`)).body.devices.at(0)?.enabled;

  beforeEach(() => rememberPushToken('token'));

  test('removes the active account, and the next one becomes active', async () => {
    expect(await store.dispatch(deleteAccount(guardAccount()))).toMatchObject(DONE);
    expect([await exists('u_alice'), await exists('u_bob')]).toEqual([false, true]);
    expect([getUserIds(), getUser().activeUserId]).toEqual([['u_bob'], 'u_bob']);
  });

  test('does not wait for a letter that never leaves', async () => {
    // The registered work never settles, so the deletion can finish only if its wait for such work
    // is limited. The returned function is handed to onTestFinished so that the work doesn't
    // linger into later tests.
    onTestFinished(finishBeforeLogout(() => new Promise(() => {})));
    hurryClock();
    expect(await store.dispatch(deleteAccount(guardAccount()))).toMatchObject(DONE);
  });

  test('is not sent once another account has become active', async () => {
    // This PUT is the request that switches push messages off, sent before the deletion itself.
    // Switching accounts while it is held makes deleteAccount stop before the DELETE.
    expect(await interrupt('PUT', '/v1/users/devices', showBob)).toEqual({ kind: 'left' });
    // Polled because push messages are switched on again in the background, after the deletion has
    // returned its end.
    await expect.poll(() => isPushOn('u_alice')).toBe(true);
    expect([await exists('u_alice'), await exists('u_bob'), getUserIds()]).toEqual([
      true,
      true,
      ['u_bob', 'u_alice'],
    ]);
  });

  test('removes its own account even if another one is active when the answer comes', async () => {
    // Here the service has already deleted Alice when Bob becomes active. The end is "left", but
    // her entry must still go and Bob must stay signed in.
    expect(await interrupt('DELETE', '/v1/users/profile', showBob)).toEqual({ kind: 'left' });
    expect([getUserIds(), getUser().activeUserId]).toEqual([['u_bob'], 'u_bob']);
  });

  // The last value tells whether the service really carries the deletion out. The expected end and
  // the accounts left on the device both follow from it, not from the status of the answer.
  test.each([
    ['refused', { status: 500 }, false],
    ['lost on its way', { drop: true }, false],
    ['carried out, but its answer is lost', { after: true, drop: true }, true],
    ['carried out after a gateway gave up', { after: true, status: 504 }, true],
    ['carried out, and asked for again by the network', { after: true, status: 401 }, true],
  ])('that is %s', async (_case, answer, isDeleted) => {
    await rule('/v1/users/profile', { method: 'DELETE', ...answer });
    const kind = isDeleted ? 'done' : 'failed';
    expect(await store.dispatch(deleteAccount(guardAccount()))).toMatchObject({ kind });
    expect(getUserIds()).toEqual(isDeleted ? ['u_bob'] : ['u_bob', 'u_alice']);
    if (!isDeleted) await expect.poll(() => isPushOn('u_alice')).toBe(true);
  });
});

test('changes of the profile are sent in order, and reach their account also after a switch', async () => {
  // Only the first PATCH is slowed, by 200 ms. Sent side by side, "A" could land after "Aut" and
  // become the final value.
  await rule('/v1/users/profile', { method: 'PATCH', times: 1, delayMs: 200 });
  const save = (authenticatorApp: string) => store.dispatch(changeProfile({ authenticatorApp }));
  expect(await Promise.all([save('A'), save('Au'), save('Aut')])).toMatchObject([DONE, DONE, DONE]);
  expect(getUser().data?.authenticatorApp).toBe('Aut');

  // The rule above is used up by now. Both changes start under Alice and end as "left" after the
  // switch, so the service is asked whether the last one reached her profile.
  const changes = [save('Auth'), save('Auth!')];
  switchActiveAccount(store.dispatch, 'u_bob');
  expect(await Promise.all(changes)).toEqual([{ kind: 'left' }, { kind: 'left' }]);
  const { body } = await service.dev('GET', '/state?user=u_alice');
  expect(body.profile.authenticatorApp).toBe('Auth!');
});

test('a change of the profile can be made before the profile has loaded', async () => {
  switchActiveAccount(store.dispatch, 'u_bob');
  const mailboxPositions = [{ id: 'bob-sent', index: 0 }];
  expect(getUser().data).toBeNull();
  expect(await store.dispatch(changeProfile({ mailboxPositions }))).toMatchObject(DONE);
  expect(getUser().data?.mailboxPositions).toEqual(mailboxPositions);
});

test('a change that repeats the name keeps the one that another device has given meanwhile', async () => {
  const elsewhere = await service.signedIn('alice');
  await elsewhere.send('PATCH', '/v1/users/profile', { body: { name: 'Alice Winter' } });
  // The function builds the change from the profile this device knows, whose name is older than
  // "Alice Winter". The unchanged name must not overwrite the newer one, while timeFormat is still
  // saved.
  const save = changeProfile(({ name }) => ({ name, timeFormat: '12h' }));
  expect(await store.dispatch(save)).toMatchObject(DONE);
  expect((await elsewhere.get('/v1/users/profile')).body).toMatchObject({
    name: 'Alice Winter',
    timeFormat: '12h',
  });
});

test('a change of the profile succeeds after a lost answer if the profile has it', async () => {
  const save = () => store.dispatch(changeProfile({ securityHelperEnabled: false }));
  // Without after the change never reaches the service, so the profile lacks it and the end is
  // "failed". The 504 below comes after the change was carried out, so the same save counts as
  // done.
  await rule('/v1/users/profile', { method: 'PATCH', times: 1, drop: true });
  expect(await save()).toMatchObject({ kind: 'failed' });
  await rule('/v1/users/profile', { method: 'PATCH', times: 1, after: true, status: 504 });
  expect(await save()).toMatchObject(DONE);
});
