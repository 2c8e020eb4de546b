/*
 * Gathers what a member's page needs: the user's rights, the form, the page's own actions and
 * those shared with the member list. The form saves through the `run` of `useMemberActions`, so
 * saving, unlocking and resetting exclude one another. A successful save and a final deletion both
 * end in `leave`.
 */
import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { canChangeMemberRole, getMemberRowActions } from '@/accounts/workspaceRoles';
import { useWorkspaceAccess, useWorkspaceDomains } from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import type { DeleteMemberSheetHandle } from '../actions/DeleteMemberSheet';
import { useMemberListActions } from '../actions/useMemberListActions';
import { useMemberActions } from './useMemberActions';
import { useMemberForm } from './useMemberForm';

/** The state and the actions of a member's page. */
export function useMemberCard(member: WorkspaceMemberRecord, canManage: boolean) {
  const navigation = useNavigation();
  const { role } = useWorkspaceAccess();
  const { actorMemberDomain } = useWorkspaceDomains();
  const deleteSheet = useRef<DeleteMemberSheetHandle>(null);
  const isDeleted = member.deleted === true;
  // A deleted member's role is fixed whatever the user's own role allows.
  const canChangeRole = !isDeleted && canChangeMemberRole(role, member.domainRole);

  /** Only if the user hasn't gone to another screen meanwhile. */
  const leave = () => {
    if (navigation.isFocused() && navigation.canGoBack()) navigation.goBack();
  };
  const actions = useMemberActions(member, () => canManage && !isDeleted);
  const form = useMemberForm({ member, canChangeRole, run: actions.run, onSaved: leave });
  const listActions = useMemberListActions({
    role,
    actorDomainTitle: actorMemberDomain,
    // The shared actions look members up by id. This page knows a single one, so another id finds
    // nothing.
    getMember: (memberId) => (memberId === member.id ? member : undefined),
    deleteSheetRef: deleteSheet,
    onShowActive: () => {},
    onDeletedForever: leave,
  });
  // `isBusy` joins two separate sources: the action claimed on this page, and the ids that the
  // list actions are working on. Either is enough.
  return {
    isOwner: role === 'owner',
    canChangeRole,
    rights: getMemberRowActions(role, member, actorMemberDomain),
    isBusy: actions.running !== undefined || listActions.busyIds.has(member.id),
    actions,
    form,
    listActions,
    deleteSheet,
  };
}

export type MemberCardState = ReturnType<typeof useMemberCard>;
