/*
 * Keeps cached organisation data current when it changes elsewhere. An event is translated into
 * cache tags, the tags into the cached queries that provide them, and those queries are sent again
 * if the user has access to the workspace. A reconnect takes the same path with the tags of all
 * events. The choice of the primary workspace also lives here, because the refetch needs it to
 * pass over the overviews of others.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { selectCanAccessWorkspace } from '@/accounts/userSelectors';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import { readProfile } from '@/auth/readProfile';
import type { AppDispatch, StoreState } from '@/store/state';
import { ENTERPRISE_TAG, enterpriseApi } from './enterpriseApi';
import type { WorkspaceRecord } from './types';

/** Events from the service after another device or administrator has changed the organisation. */
export const ENTERPRISE_SOCKET_EVENT = {
  SUBSCRIPTION_CHANGED: 'subscription.changed',
  MEMBERS_CHANGED: 'members.changed',
  WORKSPACE_CHANGED: 'workspace.changed',
} as const;

type EnterpriseSocketEvent = (typeof ENTERPRISE_SOCKET_EVENT)[keyof typeof ENTERPRISE_SOCKET_EVENT];
type EnterpriseTag = (typeof ENTERPRISE_TAG)[keyof typeof ENTERPRISE_TAG];

/**
 * `Record` over the event type makes the compiler demand tags for each event added above. A change
 * of members also affects the seats and the dashboard, hence the usage and overview tags.
 */
export const ENTERPRISE_SOCKET_REFETCH_TAGS: Record<EnterpriseSocketEvent, readonly EnterpriseTag[]> = {
  'subscription.changed': [
    ENTERPRISE_TAG.WORKSPACE_OVERVIEW,
    ENTERPRISE_TAG.SUBSCRIPTION_OVERVIEW,
    ENTERPRISE_TAG.SUBSCRIPTION_USAGE,
  ],
  'members.changed': [
    ENTERPRISE_TAG.MEMBERS,
    ENTERPRISE_TAG.MEMBER,
    ENTERPRISE_TAG.WORKSPACES,
    ENTERPRISE_TAG.WORKSPACE_OVERVIEW,
    ENTERPRISE_TAG.SUBSCRIPTION_USAGE,
  ],
  'workspace.changed': [ENTERPRISE_TAG.WORKSPACES, ENTERPRISE_TAG.WORKSPACE_OVERVIEW],
};

type ReadState = () => StoreState;

/**
 * Null for a missing list as well as for an empty one.
 */
export const getPrimaryWorkspace = (
  workspaces: readonly WorkspaceRecord[] | null | undefined,
): WorkspaceRecord | null => workspaces?.[0] ?? null;

/**
 * Reads only the cache entry of the query without an argument and sends nothing; null until that
 * list has loaded.
 */
export const selectPrimaryWorkspaceId = (state: StoreState): string | null =>
  getPrimaryWorkspace(enterpriseApi.endpoints.getWorkspaces.select()(state).data?.workspaces)?.id ?? null;

function refetchCachedQueries(
  tags: readonly EnterpriseTag[],
  dispatch: AppDispatch,
  getState: ReadState,
): void {
  // One snapshot for all decisions, so that requests started in the loop can't change which
  // queries are chosen.
  const state = getState();
  if (!selectCanAccessWorkspace(state)) return;
  const guard = guardAccount(getState);
  const workspaceId = selectPrimaryWorkspaceId(state);
  // Only looks the queries up, without invalidating them. A query that matches several tags is
  // listed once.
  for (const { endpointName, originalArgs } of enterpriseApi.util.selectInvalidatedBy(state, tags)) {
    // Drops overviews of other workspaces, and all overviews if no primary workspace is cached.
    if (endpointName === 'getWorkspaceOverview' && originalArgs !== workspaceId) continue;
    // `originalArgs` fit the endpoint, but TypeScript can't tell: all endpoints are treated as one of them.
    const { initiate } = enterpriseApi.endpoints[endpointName as 'getMemberById'];
    // Passed as a function so that a query already running can be followed by a new request: the
    // running one may still bring the state before the change. Nothing waits for the result here.
    void askAfterChange(guard, () => dispatch(initiate(originalArgs, ASK_SERVICE)));
  }
}

export function refetchEnterpriseQueriesForEvent(
  event: EnterpriseSocketEvent,
  dispatch: AppDispatch,
  getState: ReadState,
): void {
  refetchCachedQueries(ENTERPRISE_SOCKET_REFETCH_TAGS[event], dispatch, getState);
  // The profile contains the plan's name and the organisation's escrow key.
  if (event !== ENTERPRISE_SOCKET_EVENT.MEMBERS_CHANGED && selectCanAccessWorkspace(getState())) {
    // Not part of `enterpriseApi`, so the tags above can't reach it and it is read separately.
    void dispatch(readProfile());
  }
}

/** Events sent while the socket was closed are lost: read everything on screen again. */
export function refetchEnterpriseQueriesAfterReconnect(dispatch: AppDispatch, getState: ReadState): void {
  // The three lists hold ten entries but six different tags; the set drops the repeated ones.
  const tags = new Set(Object.values(ENTERPRISE_SOCKET_REFETCH_TAGS).flat());
  refetchCachedQueries([...tags], dispatch, getState);
}
