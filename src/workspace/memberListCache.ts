import type { DomainRole } from '@/accounts/types';
import type { MemberActivityFilter, WorkspaceMemberRecord } from './types';

export interface MemberList {
  members: WorkspaceMemberRecord[];
}

/** All screens share one cached list with all members, deleted ones included. */
export const MEMBERS_ALL_QUERY_ARG: { activityStatusFilter: MemberActivityFilter } = Object.freeze({
  activityStatusFilter: 'all',
});

function replaceMember({ members }: MemberList, memberId: string, record: WorkspaceMemberRecord): void {
  const position = members.findIndex(({ id }) => id === memberId);
  if (position >= 0) members[position] = record;
}

/** A member who can still be restored stays in the list, with the record from the service. */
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

/** Does nothing if the member is no longer in the list. */
export function setMemberRole({ members }: MemberList, memberId: string, role: DomainRole): void {
  const member = members.find(({ id }) => id === memberId);
  if (member) member.domainRole = role;
}
