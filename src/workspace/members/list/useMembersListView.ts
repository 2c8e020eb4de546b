import { useMemo, useState } from 'react';
import { useWorkspaceDomains, useWorkspaceMembers } from '../../organization/useWorkspace';
import type { MemberActivityFilter } from '../../types';
import { buildMembersListView, DEFAULT_MEMBERS_SORT } from './listView';

/**
 * The members to list, with filter and order. `requestedDomainId` is the domain from whose page the list was opened.
 */
export function useMembersListView(requestedDomainId?: string) {
  const { allMembers } = useWorkspaceMembers();
  const { domains } = useWorkspaceDomains();
  const [filter, setFilter] = useState<MemberActivityFilter>('active');
  const [sort, setSort] = useState(DEFAULT_MEMBERS_SORT);
  const [scope, setScope] = useState({ requestedDomainId, domainId: requestedDomainId });
  if (scope.requestedDomainId !== requestedDomainId) {
    setScope({ requestedDomainId, domainId: requestedDomainId });
  }

  const domain = domains.find(({ id }) => id === scope.domainId);
  const domainTitle = domains.length > 1 ? domain?.title : undefined;
  const view = useMemo(
    () => buildMembersListView({ members: allMembers, filter, sort, domainTitle }),
    [allMembers, filter, sort, domainTitle],
  );
  // No deleted members are left: the filter returns to active ones.
  if (view.filter !== filter) setFilter(view.filter);

  return {
    ...view,
    setFilter,
    sort,
    setSort,
    domain,
    domainId: scope.domainId,
    showAllDomains: () => setScope({ requestedDomainId, domainId: undefined }),
  };
}

export type MembersListState = ReturnType<typeof useMembersListView>;
