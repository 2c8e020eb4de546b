/*
 * Gives components the organisation's data as RTK Query results, limited by the user's access. A
 * data hook works out whether it is active, passes that to its query as `skip`, and masks the
 * result with the same flag in `useWhileActive`. Some queries wait for others: the workspace
 * overview and the usage need an id that comes from the list of workspaces. Lists and derived
 * values are memoised, so they keep their identity while their input does.
 */
import { useCallback, useMemo } from 'react';
import { selectCanAccessWorkspace, selectWorkspaceRole, userSelectors } from '@/accounts/userSelectors';
import { getActorDomain, getActorMemberDomain, getPrimaryDomain } from '@/accounts/workspaceRoles';
import { useAppSelector } from '@/store/hooks';
import {
  useGetDomainsQuery,
  useGetMemberByIdQuery,
  useGetMemberForwardAddressesQuery,
  useGetMembersQuery,
  useGetSubscriptionOverviewQuery,
  useGetSubscriptionUsageQuery,
  useGetWorkspaceOverviewQuery,
  useGetWorkspacesQuery,
} from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import { filterMembersByActivityStatus, getMembersCounters } from '../members/list/sortAndFilter';
import type {
  MemberActivityFilter,
  MemberForwardAddress,
  WorkspaceDomainRecord,
  WorkspaceMemberRecord,
} from '../types';
import { getPrimaryWorkspace } from '../workspaceEvents';
import { bytesToStorageGb } from './storage';

/**
 * All screens of the administration area read the organisation's data through these hooks. For users who may not
 * administer it, they send no request and return nothing.
 */

/** A screen that opens reads older data again. */
export const WORKSPACE_REFETCH_ON_MOUNT_SECONDS = 30;

/**
 * Options for a query that may age. When a screen mounts, an answer 10 seconds old is reused
 * without a request, while one 40 seconds old is requested again.
 */
const ageing = (isActive: boolean) => ({
  skip: !isActive,
  refetchOnMountOrArgChange: WORKSPACE_REFETCH_ON_MOUNT_SECONDS,
  refetchOnReconnect: true,
});

/**
 * Constants rather than a new `[]` in each render: the memos below compare by reference and would
 * otherwise run again every time while data is missing. They are frozen because all callers share
 * them.
 */
const NO_DOMAINS: readonly WorkspaceDomainRecord[] = Object.freeze([]);
const NO_MEMBERS: readonly WorkspaceMemberRecord[] = Object.freeze([]);
const NO_ADDRESSES: readonly MemberForwardAddress[] = Object.freeze([]);

interface Query<Data, Failure> {
  /** Unlike `data` of the request cache, never an answer about another subject, or one that no longer holds. */
  currentData?: Data;
  /**
   * True only during a first load, when there is no data yet; `isFetching` is true during later
   * requests too.
   */
  isLoading: boolean;
  isFetching: boolean;
  error?: Failure;
  refetch: () => unknown;
}

/** Hides a query's result while it is inactive: the request cache still holds data that the user may no longer see. */
function useWhileActive<Data, Failure>(query: Query<Data, Failure>, isActive: boolean) {
  const { refetch } = query;
  // RTK Query throws when a query that was never started is refetched, so an inactive one ignores
  // the call. `useCallback` keeps the function stable, which the combined `refetch` of
  // `useWorkspace` relies on.
  const refetchWhileActive = useCallback(() => {
    if (isActive) refetch();
  }, [isActive, refetch]);
  return {
    data: isActive ? query.currentData : undefined,
    isLoading: isActive && query.isLoading,
    isFetching: isActive && query.isFetching,
    error: isActive ? query.error : undefined,
    refetch: refetchWhileActive,
  };
}

export function useWorkspaceAccess() {
  const canAccess = useAppSelector(selectCanAccessWorkspace);
  const role = useAppSelector(selectWorkspaceRole);
  return { canAccess, role };
}

/**
 * Works in two steps: the list gives the id of the first workspace, then the overview of that
 * workspace is read. `workspaceId` is null without access, until the list has arrived, and if the
 * list is empty. `skipOverview` spares the second request for callers that need only the id.
 */
export function useWorkspace({ skipOverview = false } = {}) {
  const { canAccess, role } = useWorkspaceAccess();
  const list = useWhileActive(useGetWorkspacesQuery(undefined, ageing(canAccess)), canAccess);
  const workspace = getPrimaryWorkspace(list.data?.workspaces);
  const workspaceId = workspace?.id ?? null;

  // False whenever the id is null, so the fallback argument below is never sent.
  const hasOverview = workspaceId !== null && !skipOverview;
  const overview = useWhileActive(
    useGetWorkspaceOverviewQuery(workspaceId ?? '', ageing(hasOverview)),
    hasOverview,
  );
  // Taken out of their objects because `useWhileActive` returns a new object at each render, which
  // would defeat `useCallback`.
  const { refetch: refetchList } = list;
  const { refetch: refetchOverview } = overview;
  const refetch = useCallback(() => {
    refetchList();
    refetchOverview();
  }, [refetchList, refetchOverview]);

  return {
    canAccess,
    role,
    workspaceId,
    workspace,
    overview: overview.data,
    isLoading: list.isLoading || overview.isLoading,
    isFetching: list.isFetching || overview.isFetching,
    error: list.error ?? overview.error,
    refetch,
  };
}

export function useWorkspaceDomains() {
  const { canAccess, role } = useWorkspaceAccess();
  const actorDomainId = useAppSelector((state) => userSelectors.getUserData(state)?.domainId);
  const actorAddress = useAppSelector((state) => userSelectors.getUserData(state)?.address);
  // `data` is split off so that `...query` adds only the status fields and `refetch` to the
  // result.
  const { data, ...query } = useWhileActive(useGetDomainsQuery(undefined, ageing(canAccess)), canAccess);
  const domains = data?.domains ?? NO_DOMAINS;
  const primaryDomain = getPrimaryDomain(domains);
  const actorDomain = useMemo(
    () => getActorDomain({ actorRole: role, actorDomainId, domains, primaryDomain }),
    [role, actorDomainId, domains, primaryDomain],
  );
  const actorMemberDomain = getActorMemberDomain(role, actorAddress, actorDomain);
  return { ...query, domains, primaryDomain, actorDomain, actorMemberDomain };
}

/** Every filter and screen uses the same cached list. */
export function useWorkspaceMembers(filter: MemberActivityFilter = 'all') {
  const { canAccess } = useWorkspaceAccess();
  const { data, ...query } = useWhileActive(
    useGetMembersQuery(MEMBERS_ALL_QUERY_ARG, ageing(canAccess)),
    canAccess,
  );
  const allMembers: readonly WorkspaceMemberRecord[] = data?.members ?? NO_MEMBERS;
  const members = useMemo(() => filterMembersByActivityStatus(allMembers, filter), [allMembers, filter]);
  // Counted over all members, so the numbers stay the same whichever filter is chosen.
  const counters = useMemo(() => getMembersCounters(allMembers), [allMembers]);
  return { ...query, members, allMembers, counters };
}

export function useWorkspaceMember(memberId: string | null | undefined) {
  const { canAccess } = useWorkspaceAccess();
  // A null, undefined or empty id keeps the query unsent, and `member` is then undefined.
  const isActive = canAccess && Boolean(memberId);
  const { data, ...query } = useWhileActive(
    useGetMemberByIdQuery(memberId ?? '', ageing(isActive)),
    isActive,
  );
  return { ...query, member: data?.result };
}

/** Never taken from the cache: mail forwarded to a deleted address would be lost. */
export function useMemberForwardAddresses(memberId: string | null | undefined, enabled = true) {
  const { canAccess } = useWorkspaceAccess();
  const isActive = canAccess && enabled && Boolean(memberId);
  // `true` asks again at each mount or change of id, whatever the age of the answer; `ageing`
  // would accept one less than 30 seconds old.
  const { data, isLoading, error } = useWhileActive(
    useGetMemberForwardAddressesQuery(memberId ?? '', { skip: !isActive, refetchOnMountOrArgChange: true }),
    isActive,
  );
  return { addresses: data?.addresses ?? NO_ADDRESSES, isLoading, error };
}

export function useWorkspaceUsage() {
  const { workspaceId } = useWorkspace({ skipOverview: true });
  // Access needs no check of its own here: without it, `useWorkspace` gives a null id.
  const isActive = workspaceId !== null;
  const { data, ...query } = useWhileActive(
    useGetSubscriptionUsageQuery({ workspaceId: workspaceId ?? '' }, ageing(isActive)),
    isActive,
  );
  return { ...query, seats: data?.seats };
}

export function useSubscriptionOverview() {
  const { canAccess } = useWorkspaceAccess();
  const { data, ...query } = useWhileActive(
    useGetSubscriptionOverviewQuery(undefined, ageing(canAccess)),
    canAccess,
  );
  // The whole answer is the overview; it isn't wrapped in a field such as `result`.
  return { ...query, overview: data };
}

/** Per user; null if unknown. */
export function useStorageLimitGb(): number | null {
  const { overview } = useSubscriptionOverview();
  // `||` rather than `??`, so that a limit of 0 becomes null as well.
  return bytesToStorageGb(overview?.tariffLimits?.storagePerUser) || null;
}
