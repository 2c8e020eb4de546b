/*
 * Mounts components that call the workspace hooks on a real store and a scripted service, then
 * changes the role or the service's answers and checks what the hooks return. The components
 * render nothing: they copy the results into module-level objects at each render, and the tests
 * poll those. One test counts requests, the other makes requests fail after data has arrived.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is up when the application's modules
 * load. For the same reason its helper has to be imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import type { DomainRole, UserProfile } from '@/accounts/types';
import { createStore } from '@/app/store';
import { mount } from '@/testing/mount';
import { getEnterpriseErrorStatus } from './serviceRefusals';
import {
  useMemberForwardAddresses,
  useStorageLimitGb,
  useSubscriptionOverview,
  useWorkspace,
  useWorkspaceDomains,
  useWorkspaceMember,
  useWorkspaceMembers,
  useWorkspaceUsage,
} from './useWorkspace';

afterAll(() => service.close());

const shown = {} as { members: number; workspaceId: string | null; refetch: () => void };

/** Uses every hook. */
function Everything() {
  const { workspaceId, refetch } = useWorkspace();
  const { allMembers } = useWorkspaceMembers('active');
  Object.assign(shown, { workspaceId, refetch, members: allMembers.length });
  useWorkspaceDomains();
  useWorkspaceMember('mia');
  useMemberForwardAddresses('mia');
  useWorkspaceUsage();
  useStorageLimitGb();
  return null;
}

const read = {} as { member: string; plan: string; again: () => void };

/** Tells what is known of a member and of the plan. */
function MemberAndPlan() {
  const { member, ...record } = useWorkspaceMember('mia');
  const { overview, ...plan } = useSubscriptionOverview();
  Object.assign(read, {
    member: member ? 'known' : `error ${getEnterpriseErrorStatus(record.error)}`,
    plan: overview ? 'known' : `error ${getEnterpriseErrorStatus(plan.error)}`,
    again: () => {
      record.refetch();
      plan.refetch();
    },
  });
  return null;
}

/**
 * Polls every 5 ms inside `act`, so that React applies the updates caused by answers. It has no
 * limit of its own: a condition that never holds ends in the test's timeout.
 */
async function until(holds: () => boolean): Promise<void> {
  while (!holds()) await act(() => new Promise((resolve) => setTimeout(resolve, 5)));
}

test('only administrators request the organisation’s data, and it disappears with their role', async () => {
  service.answer = ({ url }) => ({
    body: url === '/v1/workspaces' ? { workspaces: [{ id: 'ws_1' }] } : { members: [{ id: 'mia' }] },
  });
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'mia', isEnterpriseUser: true }));
  const become = (domainRole: DomainRole) =>
    act(() =>
      store.dispatch(userActions.setData({ id: 'mia', isEnterprise: true, domainRole } as UserProfile)),
    );
  // Calls `refetch` on purpose: even an explicit request must stay unsent without the role.
  const asMember = () => {
    act(() => shown.refetch());
    expect(shown).toMatchObject({ members: 0, workspaceId: null });
  };

  mount(
    <Provider store={store}>
      <Everything />
    </Provider>,
  );
  asMember();
  become('member');
  asMember();
  expect(service.requests).toEqual([]);

  become('admin');
  // Eight: workspaces, members, domains, one member, forward addresses, usage, and the overviews
  // of workspace and plan. Two hooks read the list of workspaces, but it is requested once. A
  // request can be counted before its answer is rendered, hence the second condition.
  await until(() => service.requests.length === 8 && shown.members === 1);
  expect(shown.workspaceId).toBe('ws_1');
  become('member');
  asMember();
  expect(service.requests).toHaveLength(8);
});

test('what the service no longer has doesn’t return when a later request fails', async () => {
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'olivia', isEnterpriseUser: true }));
  store.dispatch(
    userActions.setData({ id: 'olivia', isEnterprise: true, domainRole: 'owner' } as UserProfile),
  );
  service.answer = () => ({ body: { result: { id: 'mia' } } });
  mount(
    <Provider store={store}>
      <MemberAndPlan />
    </Provider>,
  );
  await until(() => read.member === 'known' && read.plan === 'known');
  // The 404 hides the data, and the 400 after it must not bring it back. The status is part of the
  // text, so the second round can't pass on the first one's error.
  for (const status of [404, 400]) {
    service.answer = () => ({ status, body: {} });
    act(() => read.again());
    await until(() => read.member === `error ${status}` && read.plan === `error ${status}`);
  }
});
