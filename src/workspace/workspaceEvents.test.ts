/*
 * Checks which requests follow an event or a reconnect, and how the cached member list changes
 * after a deletion. Each test gets a new store with a signed-in owner and a scripted service that
 * records requests. Most tests first fill the caches and clear that record, so that what it holds
 * afterwards was caused by the step under test.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import type { DomainRole, UserProfile } from '@/accounts/types';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import type { AppDispatch, StoreState } from '@/store/state';
import { enterpriseApi } from './enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from './memberListCache';
import { refetchEnterpriseQueriesAfterReconnect, refetchEnterpriseQueriesForEvent } from './workspaceEvents';

const { getMembers, getMemberById, getWorkspaces, getWorkspaceOverview, deleteMember, restoreMember } =
  enterpriseApi.endpoints;
const { getSubscriptionOverview, getSubscriptionUsage } = enterpriseApi.endpoints;
const MIA = {
  id: 'mia',
  fullName: 'Mia',
  domainAddress: 'mia@acme.example',
  domainRole: 'member' as DomainRole,
};

/**
 * Assigned anew before each test; the helpers below read them when called and so use the current
 * store.
 */
let dispatch: AppDispatch;
let getState: () => StoreState;

function signIn(domainRole: DomainRole) {
  dispatch(userActions.registerAuthSession({ userId: 'olivia', isEnterpriseUser: true }));
  dispatch(userActions.setData({ id: 'olivia', isEnterprise: true, domainRole } as UserProfile));
}

beforeEach(() => {
  ({ dispatch, getState } = createTestStore());
  dispatch(userActions.clean());
  signIn('owner');
  // The second workspace is there to show that only the first one's overview is refetched.
  // Requests without a branch of their own get Mia's record, with `deleted` true only for a
  // DELETE, so the answer to a restore says false.
  service.answer = ({ method, url }) => {
    if (url === '/v1/workspaces') return { body: { workspaces: [{ id: 'ws_1' }, { id: 'ws_2' }] } };
    if (url.startsWith('/v1/members?')) return { body: { members: [{ id: 'olivia' }, MIA] } };
    return { body: { result: { ...MIA, deleted: method === 'DELETE' } } };
  };
});
afterAll(() => service.close());

async function fillCaches() {
  await Promise.all([
    dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG)),
    dispatch(getMemberById.initiate('mia')),
    dispatch(getWorkspaces.initiate()),
    dispatch(getWorkspaceOverview.initiate('ws_1')),
    dispatch(getWorkspaceOverview.initiate('ws_2')),
    dispatch(getSubscriptionOverview.initiate()),
    dispatch(getSubscriptionUsage.initiate({ workspaceId: 'ws_1' })),
  ]);
  // Empties the service's own array in place; assigning a new one would leave other references to
  // the old requests.
  service.requests.length = 0;
}

/**
 * The running queries are collected right after `announce`, so it has to start them synchronously.
 * The profile is read through `userApi`, which is why both APIs are waited for.
 */
async function refetched(announce: () => void) {
  announce();
  await Promise.all([
    ...dispatch(enterpriseApi.util.getRunningQueriesThunk()),
    ...dispatch(userApi.util.getRunningQueriesThunk()),
  ]);
  // Sorted because the requests may arrive in any order. Expected lists must be in the same order:
  // `/v1/members/mia` precedes `/v1/members?…`, since `/` sorts before `?`.
  return service.log().sort();
}

describe('when the organisation was changed elsewhere', () => {
  const MEMBER = 'GET /v1/members/mia';
  const MEMBERS = 'GET /v1/members?activityStatusFilter=all';
  const WORKSPACES = 'GET /v1/workspaces';
  const OVERVIEW = 'GET /v1/workspaces/ws_1/overview';
  const PLAN = 'GET /v1/subscriptions/overview';
  const SEATS = 'GET /v1/subscriptions/usage?workspaceId=ws_1';
  const PROFILE = 'GET /v1/users/profile';

  // The whole log is compared, so a repeated request fails the test, and so does one for the
  // overview of `ws_2`, although it is cached too.
  test.each([
    ['workspace.changed', [PROFILE, WORKSPACES, OVERVIEW]],
    ['members.changed', [MEMBER, MEMBERS, SEATS, WORKSPACES, OVERVIEW]],
    ['subscription.changed', [PLAN, SEATS, PROFILE, OVERVIEW]],
  ] as const)('"%s" refetches the queries it concerns, once each', async (event, expected) => {
    await fillCaches();
    expect(await refetched(() => refetchEnterpriseQueriesForEvent(event, dispatch, getState))).toEqual(
      expected,
    );
  });

  test('a query that is already running is sent again after it', async () => {
    await fillCaches();
    const answer = service.answer;
    let release = (_body: object) => {};
    // Holds the answer back until `release` is called, which keeps the query running while the
    // event arrives.
    service.answer = () => new Promise((resolve) => (release = (body) => resolve({ body })));
    const reading = dispatch(getWorkspaces.initiate(undefined, ASK_SERVICE));
    // The event may come only once the service has the first request; otherwise nothing would be
    // running yet.
    await vi.waitFor(() => expect(service.log()).toEqual([WORKSPACES]));
    refetchEnterpriseQueriesForEvent('workspace.changed', dispatch, getState);
    // Restored before the release, so that the repeated request gets the normal answer with two
    // workspaces.
    service.answer = answer;
    release({ workspaces: [] });
    // Needed before the last check: `fillCaches` has already stored two workspaces, so without
    // waiting for the empty list the check could pass at once.
    await reading;
    await vi.waitFor(() => expect(getWorkspaces.select()(getState()).data?.workspaces).toHaveLength(2));
  });

  test('a new connection refetches every cached query', async () => {
    await fillCaches();
    const log = await refetched(() => refetchEnterpriseQueriesAfterReconnect(dispatch, getState));
    // Seven queries are cached and six are sent, as the overview of `ws_2` is left out. The
    // overview of `ws_1` appears once although all three events concern it.
    expect(log).toEqual([MEMBER, MEMBERS, PLAN, SEATS, WORKSPACES, OVERVIEW]);
  });

  test('a plain member refetches nothing', async () => {
    await fillCaches();
    // The role changes only after the caches were filled as owner: with nothing cached, the log
    // would be empty whatever the role.
    signIn('member');
    expect(
      await refetched(() => refetchEnterpriseQueriesForEvent('members.changed', dispatch, getState)),
    ).toEqual([]);
  });
});

test('the cached member list is updated after a deletion without a request', async () => {
  await fillCaches();
  const listed = () =>
    getMembers
      .select(MEMBERS_ALL_QUERY_ARG)(getState())
      .data?.members.map((member) => member);
  // Without `immediate` the member stays in the list, marked as deleted, and can be restored. The
  // immediate deletion further down removes the entry; `toMatchObject` also compares the length of
  // arrays, so a leftover would be noticed.
  await dispatch(deleteMember.initiate({ memberId: 'mia', immediate: false }));
  expect(listed()).toMatchObject([{ id: 'olivia' }, { id: 'mia', deleted: true }]);
  await dispatch(restoreMember.initiate('mia'));
  expect(listed()).toMatchObject([{ id: 'olivia' }, { id: 'mia', deleted: false }]);
  await dispatch(deleteMember.initiate({ memberId: 'mia', immediate: true }));
  expect(listed()).toMatchObject([{ id: 'olivia' }]);
  // The log isn't empty, as it holds the deletions and the restoring; only the list must not have
  // been requested.
  expect(service.log()).not.toContain('GET /v1/members?activityStatusFilter=all');
});
