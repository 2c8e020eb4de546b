/*
 * Checks that adding, removing and restoring members report the right outcome when the network
 * loses an answer or repeats a request. Rules on a local service cause the trouble, and the
 * helpers reduce every change to one boolean: did it work? A change counts as done when its effect
 * can be seen afterwards, even though the request itself failed.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { createTestStore } from '@/api/testing/createTestStore';
import type { AppThunk, StoreAccess } from '@/store/state';
import { enterpriseApi } from '../enterpriseApi';
import { addMember, bringMemberBack, removeMember } from './comingAndGoing';

let store: StoreAccess;
/**
 * Limits a rule to member requests, so others still get through. A rule that also names a method
 * leaves the reading of the list alone, which the changes need to find out what happened.
 */
const rule = (more: object) => service.dev('POST', '/rules', { path: '^/v1/members', ...more });

// Every test gets a reset service and a new store signed in as `u_olivia`, so neither rules nor
// members carry over.
beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_olivia', accessToken: 'legacy-u_olivia' }));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

const password = hashSHA256('ABCD-EFGH-JKLM-NPQ2');
const ida = { fullName: 'Ida Moe', domainId: 'dom_1', username: 'ida', role: 'member', password } as const;

/**
 * These thunks resolve to the failure, or to undefined when all went well, so undefined means
 * success.
 */
const didItWork = async (change: AppThunk<Promise<unknown>>) => (await store.dispatch(change)) === undefined;
/**
 * `addMember` rejects instead, so both outcomes are turned into the form that `didItWork` expects.
 */
const create = () =>
  didItWork((dispatch) =>
    dispatch(addMember(ida, 'ida@acme.example')).then(
      () => undefined,
      (failure) => failure,
    ),
  );
/**
 * Calls the endpoint directly, with no look at the list afterwards.
 */
const update = (body: { password: string } | { fullName: string }) =>
  didItWork(async (dispatch) => {
    const change = { memberId: 'u_noah', ...body };
    return (await dispatch(enterpriseApi.endpoints.updateMember.initiate(change, { track: false }))).error;
  });
const remove = (immediate: boolean) => didItWork(removeMember('u_mia', { immediate }));

const changes: [string, string, () => Promise<boolean>][] = [
  ['a new member', 'POST', create],
  ['a new name', 'PATCH', () => update({ fullName: 'Noah Rey' })],
  ['a new password', 'PATCH', () => update({ password })],
  ['a member deleted for a while', 'DELETE', () => remove(false)],
  ['a member deleted for good', 'DELETE', () => remove(true)],
  [
    'a member who comes back',
    'POST',
    async () => {
      // Makes sure she is deleted first; otherwise the restoring would have nothing to do. This is
      // a DELETE, so a rule for POST doesn't touch it.
      expect(await remove(false)).toBe(true);
      return didItWork(bringMemberBack('u_mia'));
    },
  ],
];

describe.each(changes)('%s', (_name, method, change) => {
  test('counts when only the answer was lost', async () => {
    // The service does the work and then drops the answer, once. A later request gets through.
    await rule({ method, times: 1, after: true, drop: true });
    expect(await change()).toBe(true);
  });

  test('does not when the request never arrived', async () => {
    // Without `times` the rule stays in force, so trying again doesn't help either.
    await rule({ method, drop: true });
    expect(await change()).toBe(false);
  });
});

test.each([
  ['POST', 409, 'Address already exists', create],
  ['DELETE', 409, 'Member is already deleted', () => remove(false)],
  ['DELETE', 404, 'Member not found', () => remove(true)],
])('a request that the network made twice has done its work: %s, %i "%s"', async (...repeated) => {
  const [method, status, error, change] = repeated;
  // The work is done, but the answer is replaced by the refusal that a second copy of the request
  // would get. For the 404, the list no longer has the member, which is just what deleting forever
  // wished for.
  await rule({ method, after: true, status, body: { error } });
  expect(await change()).toBe(true);
});

// The member is deleted, as wished, but the second request was refused and had asked for
// forwarding. The earlier deletion didn't set that up, so the refusal stands.
test('whose mail was to be forwarded is not deleted as wished when somebody else was faster', async () => {
  expect(await remove(false)).toBe(true);
  const wish = { immediate: false, forwardToAddressId: 'ad_adam' };
  expect(await didItWork(removeMember('u_mia', wish))).toBe(false);
});

test('a namesake at another address is somebody else', async () => {
  // Made before the rule, which would drop this POST as well. The namesake shares name, username
  // and role, so only the address tells the two apart.
  await store.dispatch(addMember({ ...ida, domainId: 'dom_2' }, 'ida@acme-lab.example'));
  await rule({ method: 'POST', drop: true });
  expect(await create()).toBe(false);
});
