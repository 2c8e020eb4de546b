import { canManageMember } from '@/accounts/workspaceRoles';
import { getEnterpriseErrorStatus } from '../../organization/serviceRefusals';
import {
  useWorkspaceAccess,
  useWorkspaceDomains,
  useWorkspaceMember,
  useWorkspaceMembers,
} from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY } from '../form/formTexts';

export type MissingDetails = Pick<ReturnType<typeof useWorkspaceMember>, 'error' | 'isFetching' | 'refetch'>;

export type MemberView =
  | { kind: 'card'; member: WorkspaceMemberRecord }
  | { kind: 'loading' }
  /** Without `text`, the usual one is shown. */
  | { kind: 'failed'; text?: string; retry?: () => void };

/**
 * One member. Until the full record has arrived, the shorter one from the member list is shown. It
 * doesn't tell the contact address, second factors and locks: `missing` is then the request that does.
 */
export function useMemberRecord(memberId: string | undefined) {
  const { role } = useWorkspaceAccess();
  const record = useWorkspaceMember(memberId);
  const { allMembers } = useWorkspaceMembers();
  const domains = useWorkspaceDomains();
  const isGone = getEnterpriseErrorStatus(record.error) === 404;
  const member = record.member ?? allMembers.find(({ id }) => id === memberId);

  const findView = (): MemberView => {
    if (!memberId || (!member && isGone)) return { kind: 'failed', text: MEMBER_CARD_COPY.notFound };
    if (!member) return record.isFetching ? { kind: 'loading' } : { kind: 'failed', retry: record.refetch };
    if (role === 'admin' && !domains.actorDomain) {
      if (domains.isFetching) return { kind: 'loading' };
      if (domains.error) return { kind: 'failed', retry: domains.refetch };
    }
    return canManageMember(role, member, domains.actorMemberDomain)
      ? { kind: 'card', member }
      : { kind: 'failed', text: MEMBER_CARD_COPY.notManageable };
  };
  const missing = record.member || isGone ? undefined : record;
  return { member, missing, view: findView() };
}
