/*
 * Defines the requests by which administrators read and change members, workspaces, domains and
 * subscriptions, with one shared cache. Queries provide tags and mutations invalidate them, which
 * makes queries in use read again after a change. Deleting and restoring a member also patch the
 * cached member list with the service's answer instead of reading the whole list again. Two
 * queries drop their cached answer on a 404. The hooks exported at the end are generated from the
 * endpoint names, so renaming an endpoint renames its hook.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import type { SeedSignedBody } from '@/accounts/keys';
import { DOMAINS_URL, MEMBERS_URL, SUBSCRIPTIONS_URL, WORKSPACES_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import {
  MEMBERS_ALL_QUERY_ARG,
  type MemberList,
  updateMembersCacheAfterDelete,
  updateMembersCacheAfterRestore,
} from './memberListCache';
import { getEnterpriseErrorStatus } from './organization/serviceRefusals';
import type {
  MemberActivityFilter,
  MemberCreateBody,
  MemberDeleteBody,
  MemberForwardAddress,
  MemberUpdateBody,
  WorkspaceDomainRecord,
  WorkspaceEscrowUpload,
  WorkspaceMemberRecord,
  WorkspaceOverview,
  WorkspaceRecord,
  WorkspaceSeats,
  WorkspaceSubscriptionOverview,
} from './types';

/**
 * The only source of tag names: `tagTypes` is built from these values, so a tag added here is
 * known to the API at once.
 */
export const ENTERPRISE_TAG = {
  MEMBERS: 'EnterpriseMembers',
  MEMBER: 'EnterpriseMember',
  WORKSPACES: 'EnterpriseWorkspaces',
  WORKSPACE_OVERVIEW: 'EnterpriseWorkspaceOverview',
  DOMAINS: 'EnterpriseDomains',
  SUBSCRIPTION_USAGE: 'EnterpriseSubscriptionUsage',
  SUBSCRIPTION_OVERVIEW: 'EnterpriseSubscriptionOverview',
} as const;

const {
  MEMBERS,
  MEMBER,
  WORKSPACES,
  WORKSPACE_OVERVIEW,
  DOMAINS,
  SUBSCRIPTION_USAGE,
  SUBSCRIPTION_OVERVIEW,
} = ENTERPRISE_TAG;

/** A new or deleted member changes the number of seats and the dashboard's summary. */
const SEAT_TAGS = [SUBSCRIPTION_USAGE, WORKSPACES, WORKSPACE_OVERVIEW] as const;

/**
 * Tags a single member. Invalidating the bare `MEMBER` type, as `refreshMembers` does, reaches all
 * ids, while this form reaches one.
 */
const memberTag = (id: string) => ({ type: MEMBER, id });

/**
 * Adds the id that goes into the URL to the fields of the body. The `query` functions take it out
 * again, so it isn't sent twice.
 */
type OfMember<Body = unknown> = Body & { memberId: string };
type OfWorkspace<Body = unknown> = Body & { workspaceId: string };
interface MemberAnswer {
  result: WorkspaceMemberRecord;
}

/**
 * After a 404 the cache would keep the earlier answer, and show it again as soon as another request fails. `forget`
 * removes it.
 */
async function forgetWhenGone(answer: Promise<unknown>, forget: () => void): Promise<void> {
  // Turns both outcomes into a plain value: undefined on success, the `error` of the rejection
  // otherwise. The rejection of `queryFulfilled` therefore ends here.
  const failure = await answer.then(
    () => undefined,
    ({ error }: { error?: unknown }) => error,
  );
  // Other failures, such as a lost connection or a 500, leave the cached answer in place, because
  // they don't say that the thing is gone.
  if (getEnterpriseErrorStatus(failure) === 404) forget();
}

/** Replaces a cached answer by nothing. */
const NOTHING = [{ op: 'replace' as const, path: [], value: undefined }];

/** Administration screens need all their parts, so failed queries are repeated. */
const extraOptions = { maxRetries: 2 };

export const enterpriseApi = createApi({
  reducerPath: 'enterpriseApi',
  baseQuery: createApiBaseQuery,
  tagTypes: Object.values(ENTERPRISE_TAG),
  // The callbacks below may refer to `enterpriseApi` although it is still being created, because
  // they run only when a request starts.
  endpoints: (build) => ({
    getMembers: build.query<MemberList, { activityStatusFilter?: MemberActivityFilter }>({
      // The filter is part of the cache key, so each filter has a list of its own. They share the
      // `MEMBERS` tag and are invalidated together.
      query: ({ activityStatusFilter }) => ({
        url: MEMBERS_URL.GET_MEMBERS,
        params: { activityStatusFilter },
      }),
      providesTags: [MEMBERS],
      extraOptions,
    }),
    getMemberById: build.query<MemberAnswer, string>({
      query: (memberId) => MEMBERS_URL.GET_MEMBER(memberId),
      // `getMemberEscrow` provides the same tag, so a change to one member refreshes both the
      // record and the escrow.
      providesTags: (_answer, _error, memberId) => [memberTag(memberId)],
      onQueryStarted: (memberId, { queryFulfilled, dispatch }) =>
        forgetWhenGone(queryFulfilled, () => {
          // The patch must name the same endpoint and argument as the query, since together they
          // select the cache entry. Another member's entry stays untouched.
          dispatch(enterpriseApi.util.patchQueryData('getMemberById', memberId, NOTHING));
        }),
      extraOptions,
    }),
    getMemberForwardAddresses: build.query<{ addresses: MemberForwardAddress[] }, string>({
      // Provides no tag, so none of the mutations here makes it read again.
      query: (memberId) => MEMBERS_URL.GET_FORWARD_ADDRESSES(memberId),
      extraOptions,
    }),
    getMemberEscrow: build.query<
      { escrow: { publicKey: string; encryptedByWorkspaceKeySeedPhrase: string } | null },
      string
    >({
      query: (memberId) => MEMBERS_URL.GET_MEMBER_ESCROW(memberId),
      providesTags: (_answer, _error, memberId) => [memberTag(memberId)],
      extraOptions,
    }),
    getWorkspaces: build.query<{ workspaces: WorkspaceRecord[] }, void>({
      query: () => WORKSPACES_URL.GET_WORKSPACES,
      providesTags: [WORKSPACES],
      extraOptions,
    }),
    getWorkspaceOverview: build.query<WorkspaceOverview, string>({
      query: (workspaceId) => WORKSPACES_URL.GET_OVERVIEW(workspaceId),
      // Invalidating `WORKSPACES` without an id also matches the first tag, so a change that
      // refreshes the workspace list refreshes the overviews too. `WORKSPACE_OVERVIEW` lets a
      // change to a member refresh the overview without the list.
      providesTags: (_answer, _error, id) => [
        { type: WORKSPACES, id },
        { type: WORKSPACE_OVERVIEW, id },
      ],
      extraOptions,
    }),
    getDomains: build.query<{ domains: WorkspaceDomainRecord[] }, void>({
      query: () => DOMAINS_URL.GET_DOMAINS,
      providesTags: [DOMAINS],
      extraOptions,
    }),
    /** Not cached: another administrator may take the name at any moment. */
    checkAddressAvailability: build.query<{ success?: boolean }, { domainId: string; username: string }>({
      // Goes without `extraOptions`, unlike the other queries, so it doesn't ask for their two
      // retries.
      query: ({ domainId, username }) => ({
        url: DOMAINS_URL.GET_ADDRESS_AVAILABILITY(domainId),
        params: { username },
      }),
      keepUnusedDataFor: 0,
    }),
    getSubscriptionUsage: build.query<{ seats: WorkspaceSeats }, { workspaceId: string }>({
      query: ({ workspaceId }) => ({ url: SUBSCRIPTIONS_URL.GET_USAGE, params: { workspaceId } }),
      providesTags: [SUBSCRIPTION_USAGE],
      extraOptions,
    }),
    getSubscriptionOverview: build.query<WorkspaceSubscriptionOverview, void>({
      query: () => SUBSCRIPTIONS_URL.GET_OVERVIEW,
      providesTags: [SUBSCRIPTION_OVERVIEW],
      // The query takes no argument, so the patch passes undefined to reach its single cache
      // entry. No mutation here invalidates this overview.
      onQueryStarted: (_arg, { queryFulfilled, dispatch }) =>
        forgetWhenGone(queryFulfilled, () => {
          dispatch(enterpriseApi.util.patchQueryData('getSubscriptionOverview', undefined, NOTHING));
        }),
      extraOptions,
    }),

    createMember: build.mutation<{ userId: string; address: string }, MemberCreateBody>({
      // The answer holds only the id and address, not a full member record, so the list can't be
      // patched from it and is invalidated instead.
      query: (body) => ({ url: MEMBERS_URL.CREATE_MEMBER, method: 'POST', body }),
      invalidatesTags: [MEMBERS, ...SEAT_TAGS],
    }),
    updateMember: build.mutation<MemberAnswer, OfMember<MemberUpdateBody>>({
      query: ({ memberId, ...body }) => ({ url: MEMBERS_URL.UPDATE_MEMBER(memberId), method: 'PATCH', body }),
      // The seats stay as they are when a member is edited, so this names the overview alone
      // rather than all of `SEAT_TAGS`. The error argument is ignored: a refused change
      // invalidates the same tags.
      invalidatesTags: (_answer, _error, { memberId }) => [MEMBERS, WORKSPACE_OVERVIEW, memberTag(memberId)],
    }),
    deleteMember: build.mutation<MemberAnswer, OfMember<MemberDeleteBody>>({
      // Only `memberId` is taken out, so `immediate` stays in the body and reaches the service as
      // well as the cache update below.
      query: ({ memberId, ...body }) => ({
        url: MEMBERS_URL.DELETE_MEMBER(memberId),
        method: 'DELETE',
        body,
      }),
      // `MEMBERS` is left out because the list is patched below. Adding it would fetch the whole
      // list again after each deletion.
      invalidatesTags: (_answer, _error, { memberId }) => [...SEAT_TAGS, memberTag(memberId)],
      onQueryStarted: receiveAnswer(({ result }, { dispatch }, { memberId, immediate = false }) => {
        // Only the entry under `MEMBERS_ALL_QUERY_ARG` is patched, and nothing happens if that
        // list was never read. The helper changes the draft in place.
        dispatch(
          enterpriseApi.util.updateQueryData('getMembers', MEMBERS_ALL_QUERY_ARG, (list) => {
            updateMembersCacheAfterDelete(list, memberId, result, immediate);
          }),
        );
      }),
    }),
    restoreMember: build.mutation<MemberAnswer, string>({
      query: (memberId) => ({ url: MEMBERS_URL.RESTORE_MEMBER(memberId), method: 'POST' }),
      invalidatesTags: (_answer, _error, memberId) => [...SEAT_TAGS, memberTag(memberId)],
      onQueryStarted: receiveAnswer(({ result }, { dispatch }) => {
        // Puts the record from the answer into the list. The id isn't passed separately, as it is
        // for a deletion.
        dispatch(
          enterpriseApi.util.updateQueryData('getMembers', MEMBERS_ALL_QUERY_ARG, (list) => {
            updateMembersCacheAfterRestore(list, result);
          }),
        );
      }),
    }),
    deleteMemberSecurityKey: build.mutation<unknown, OfMember<SeedSignedBody & { keyId: string }>>({
      // Both ids belong to the URL, so both are taken out and the body keeps just the signed
      // fields.
      query: ({ memberId, keyId, ...body }) => ({
        url: MEMBERS_URL.DELETE_MEMBER_SECURITY_KEY(memberId, keyId),
        method: 'DELETE',
        answer: 'status',
        body,
      }),
      invalidatesTags: (_answer, _error, { memberId }) => [MEMBERS, memberTag(memberId)],
    }),
    deleteMemberTotp: build.mutation<unknown, OfMember<SeedSignedBody>>({
      query: ({ memberId, ...body }) => ({
        url: MEMBERS_URL.DELETE_MEMBER_TOTP(memberId),
        method: 'DELETE',
        answer: 'status',
        body,
      }),
      invalidatesTags: (_answer, _error, { memberId }) => [MEMBERS, memberTag(memberId)],
    }),
    sendMemberInvite: build.mutation<{ invitationSent: boolean }, OfMember<{ contactEmail: string }>>({
      query: ({ memberId, ...body }) => ({ url: MEMBERS_URL.SEND_INVITE(memberId), method: 'POST', body }),
      invalidatesTags: (_answer, _error, { memberId }) => [memberTag(memberId)],
    }),

    scheduleDeleteWorkspace: build.mutation<unknown, OfWorkspace<SeedSignedBody>>({
      // Names the two signed fields instead of spreading the rest, so nothing else that a caller
      // passes can slip into the body.
      query: ({ workspaceId, issuedAt, signature }) => ({
        url: WORKSPACES_URL.SCHEDULE_DELETE(workspaceId),
        method: 'DELETE',
        answer: 'status',
        body: { issuedAt, signature },
      }),
      invalidatesTags: [WORKSPACES],
    }),
    deleteWorkspaceImmediately: build.mutation<unknown, OfWorkspace<SeedSignedBody>>({
      query: ({ workspaceId, issuedAt, signature }) => ({
        url: WORKSPACES_URL.DELETE_IMMEDIATELY(workspaceId),
        method: 'DELETE',
        answer: 'status',
        body: { issuedAt, signature },
      }),
      invalidatesTags: [WORKSPACES],
    }),
    restoreWorkspace: build.mutation<unknown, string>({
      query: (workspaceId) => ({
        url: WORKSPACES_URL.RESTORE(workspaceId),
        method: 'PATCH',
        answer: 'status',
      }),
      invalidatesTags: [WORKSPACES],
    }),
    destroyWorkspace: build.mutation<unknown, SeedSignedBody>({
      // Has no workspace id: the URL is fixed and the signed body is all that is sent.
      query: (body) => ({ url: WORKSPACES_URL.DESTROY, method: 'DELETE', answer: 'status', body }),
      invalidatesTags: [WORKSPACES],
    }),
    updateWorkspaceEscrow: build.mutation<{ success: boolean }, OfWorkspace<WorkspaceEscrowUpload>>({
      query: ({ workspaceId, ...body }) => ({
        url: WORKSPACES_URL.PUT_ESCROW(workspaceId),
        method: 'PUT',
        body,
      }),
      invalidatesTags: [WORKSPACES],
    }),
  }),
});

/** Reads the members again after a change whose answer was lost. */
export const refreshMembers = () => enterpriseApi.util.invalidateTags([MEMBERS, MEMBER, ...SEAT_TAGS]);

export const {
  useGetMembersQuery,
  useLazyGetMembersQuery,
  useGetMemberByIdQuery,
  useLazyGetMemberByIdQuery,
  useGetMemberForwardAddressesQuery,
  useGetMemberEscrowQuery,
  useLazyGetMemberEscrowQuery,
  useCreateMemberMutation,
  useUpdateMemberMutation,
  useDeleteMemberMutation,
  useRestoreMemberMutation,
  useDeleteMemberSecurityKeyMutation,
  useDeleteMemberTotpMutation,
  useSendMemberInviteMutation,
  useGetWorkspacesQuery,
  useLazyGetWorkspacesQuery,
  useGetWorkspaceOverviewQuery,
  useLazyGetWorkspaceOverviewQuery,
  useScheduleDeleteWorkspaceMutation,
  useDeleteWorkspaceImmediatelyMutation,
  useRestoreWorkspaceMutation,
  useDestroyWorkspaceMutation,
  useUpdateWorkspaceEscrowMutation,
  useGetDomainsQuery,
  useLazyCheckAddressAvailabilityQuery,
  useGetSubscriptionUsageQuery,
  useGetSubscriptionOverviewQuery,
} = enterpriseApi;
