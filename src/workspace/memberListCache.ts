import type { DomainRole } from '@/accounts/types';
import type { MemberActivityFilter, WorkspaceMemberRecord } from '@/workspace/types';

export interface MemberList {
  members: WorkspaceMemberRecord[];
}

/** The one list of members that the screens keep: everyone, deleted or not. */
export const MEMBERS_ALL_QUERY_ARG: { activityStatusFilter: MemberActivityFilter } = Object.freeze({
  activityStatusFilter: 'all',
});

function replaceMember({ members }: MemberList, memberId: string, record: WorkspaceMemberRecord): void {
  const position = members.findIndex(({ id }) => id === memberId);
  if (position >= 0) members[position] = record;
}

/** Changes the list in place. A member deleted for a while stays in it, as the service now describes them. */
export function updateMembersCacheAfterDelete(
  list: MemberList,
  memberId: string,
  result: WorkspaceMemberRecord,
  immediate: boolean,
): void {
  if (immediate) list.members = list.members.filter(({ id }) => id !== memberId);
  else replaceMember(list, memberId, result);
}

export function updateMembersCacheAfterRestore(list: MemberList, result: WorkspaceMemberRecord): void {
  replaceMember(list, result.id, result);
}

/** Whatever has become of the list: a member that left it stays away. */
export function setMemberRole({ members }: MemberList, memberId: string, role: DomainRole): void {
  const member = members.find(({ id }) => id === memberId);
  if (member) member.domainRole = role;
}
