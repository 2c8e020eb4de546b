/*
 * Creates an RTK Query API on the general base query, with no endpoints yet. Its cache tags are
 * taken from ENTERPRISE_TAG, so a tag added there is registered as well.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';

export const ENTERPRISE_TAG = {
  MEMBERS: 'EnterpriseMembers',
  MEMBER: 'EnterpriseMember',
  WORKSPACES: 'EnterpriseWorkspaces',
  WORKSPACE_OVERVIEW: 'EnterpriseWorkspaceOverview',
  DOMAINS: 'EnterpriseDomains',
  SUBSCRIPTION_USAGE: 'EnterpriseSubscriptionUsage',
  SUBSCRIPTION_OVERVIEW: 'EnterpriseSubscriptionOverview',
} as const;

export const enterpriseApi = createApi({
  reducerPath: 'enterpriseApi',
  baseQuery: createApiBaseQuery,
  tagTypes: Object.values(ENTERPRISE_TAG),
  endpoints: () => ({}),
});
