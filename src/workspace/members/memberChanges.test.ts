/*
 * Runs the changes to members against a local service and checks whether each one ends as done,
 * failed or unclear. Rules given to the service make it lose requests or answers, or refuse them,
 * so the code under test must find out by reading or signing in what became of the change. A table
 * takes each change through the same two losses; the tests after it cover repeated requests and
 * other administrators, where the state of the member alone can mislead.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Vitest runs hoisted code before the static imports, so the service is up when the modules below
 * are loaded. That is also why the helper is imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import type { ChangeEnd } from '@/api/changes';
import { createTestStore } from '@/api/testing/createTestStore';
import type { AppThunk, StoreAccess } from '@/store/state';
import type { WorkspaceMemberRecord } from '../types';
import { addMember, bringMemberBack, changeMember, inviteMember, removeMember } from './memberChanges';

let store: StoreAccess;
/**
 * The path covers the requests for members in general. Each test therefore names a method too, so
 * that the reads that check a change aren't hit by the rule.
 */
const rule = (more: object) => service.dev('POST', '/rules', { path: '^/v1/members', ...more });

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A new store for each test keeps answers cached in one test out of the next.
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_olivia', accessToken: 'legacy-u_olivia' }));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

const ida = {
  fullName: 'Ida Moe',
  domainId: 'dom_1',
  username: 'ida',
  role: 'member',
  password: hashSHA256('ABCD-EFGH-JKLM-NPQ2'),
} as const;
/**
 * Two fields are enough: changeMember takes the id and the address from here and compares the wish
 * with a record that it reads from the service.
 */
const noah = { id: 'u_noah', domainAddress: 'noah@acme.example' } as WorkspaceMemberRecord;
/**
 * Stands for the password that another administrator chose for the same address; it must differ
 * from the one in ida.
 */
const otherPassword = hashSHA256('ZZZZ-EFGH-JKLM-NPQ2');

const create = () => addMember(ida, 'ida@acme.example');
const remove = (immediate: boolean) => removeMember('u_mia', { immediate });
const carryOut = async (change: AppThunk<Promise<ChangeEnd>>) => (await store.dispatch(change)).kind;
const countRequests = async (path: RegExp) => (await service.log()).filter((line) => path.test(line)).length;

/**
 * Each entry holds a name, the method that the rules hit and a function that makes the change. The
 * names also steer the preparation below: "for good" and "comes back" are matched there, so
 * renaming those entries would skip it. The invitation starts with an empty known address, so that
 * the new contact address can prove it was sent.
 */
const changes: [string, string, () => AppThunk<Promise<ChangeEnd>>][] = [
  ['a new member', 'POST', create],
  ['a new name', 'PATCH', () => changeMember(noah, { fullName: 'Noah Rey' })],
  ['another role', 'PATCH', () => changeMember(noah, { role: 'admin' })],
  ['a new password', 'PATCH', () => changeMember(noah, { password: ida.password })],
  ['an invitation', 'POST', () => inviteMember('u_noah', 'noah@home.example', '')],
  ['a member deleted for a while', 'DELETE', () => remove(false)],
  ['a member deleted for good', 'DELETE', () => remove(true)],
  ['a member who comes back', 'POST', () => bringMemberBack('u_mia')],
];

describe.each(changes)('%s', (name, method, change) => {
  beforeEach(async () => {
    // Both changes need a member who is deleted already: deleting for good stops before its
    // request if the member isn't, and restoring would have nothing to bring back.
    if (/for good|comes back/.test(name)) expect(await carryOut(remove(false))).toBe('done');
  });

  test('succeeds if only the answer is lost', async () => {
    // The service carries out the request and then drops the answer, so "done" can come only from
    // checking afterwards.
    await rule({ method, times: 1, after: true, drop: true });
    expect(await carryOut(change())).toBe('done');
  });

  test('fails if the request never arrives', async () => {
    // Without a limit on the number of times, repeated requests are lost as well.
    await rule({ method, drop: true });
    expect(await carryOut(change())).toBe('failed');
  });
});

// These refusals are the ones that addMember and removeMember list under whenRepeated: status 409
// for the first, the message for the second. They lead to a check instead of a plain failure.
test.each([
  ['POST', 409, 'Address already exists', create],
  ['DELETE', 409, 'Member is already deleted', () => remove(false)],
])(
  'a request that the network repeats succeeds although the second one is refused: %s, %i "%s"',
  async (...repeated) => {
    const [method, status, error, change] = repeated;
    // The request is carried out but answered with the refusal, as if a first copy had got through
    // before it.
    await rule({ method, after: true, status, body: { error } });
    expect(await carryOut(change())).toBe('done');
  },
);

test('nothing shows whether an invitation was sent to the address that is known already', async () => {
  // The wished address equals the known one, so a look at the record would show the same with or
  // without an invitation.
  const invite = () => inviteMember('u_noah', 'noah@home.example', 'noah@home.example');
  expect(await carryOut(invite())).toBe('done');
  await rule({ method: 'POST', after: true, drop: true });
  expect(await carryOut(invite())).toBe('unclear');
});

test('nothing shows whether the password was reset while the member’s sign-in is locked', async () => {
  await service.dev('POST', '/records', { kind: 'member', id: 'u_noah', set: { signInLocked: true } });
  await rule({ method: 'PATCH', after: true, drop: true });
  expect(await carryOut(changeMember(noah, { password: ida.password }))).toBe('unclear');
  // The check may run more than once, but a verdict other than null is kept, so the sign-in isn't
  // tried again.
  expect(await countRequests(/POST .*auth\/sign-in$/)).toBe(1);
});

test('after a refusal, one sign-in shows that another administrator created the same address', async () => {
  const adam = await service.signedIn('adam');
  await adam.post('/v1/members', { ...ida, password: otherPassword }, await adam.ticket());
  expect(await carryOut(create())).toBe('failed');
  // One is Adam's own sign-in; the other tries the password from ida, which is refused because the
  // member has otherPassword.
  expect(await countRequests(/POST .*auth\/sign-in$/)).toBe(2);
});

test('deleting with a forward address fails if another administrator deleted the member first', async () => {
  await carryOut(remove(false));
  // With a forward address, a refusal counts as failed without a look at the member: being deleted
  // wouldn't show where the mail goes.
  const wish = { immediate: false, forwardToAddressId: 'ad_adam' };
  expect(await carryOut(removeMember('u_mia', wish))).toBe('failed');
});

test('a member whom another administrator has restored is not deleted for good', async () => {
  const end = await store.dispatch(remove(true));
  // Mia was not deleted in this test, so the check before sending finds her active and no DELETE
  // request leaves.
  expect(end).toMatchObject({ kind: 'failed', error: { data: { code: 'NotSent' } } });
  expect(await countRequests(/DELETE \/v1\/members/)).toBe(0);
});
