/*
 * Joins the member list, the row menu, the sheet for deletion and the button for a new member on
 * one screen. What a viewer may do follows from their role, the member's record and
 * actorMemberDomain; it decides what each row offers and is worked out again when a row is opened
 * or its menu shown. A choice in the menu runs through carryOut, either to the member's page or to
 * the shared list actions, which also get the sheet's ref and its confirmation.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import {
  canCreateMember,
  canManageMember,
  getMemberRowActions,
  hasAnyMemberRowAction,
} from '@/accounts/workspaceRoles';
import { Paths, type RouteParams } from '@/navigation/paths';
import { Button } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { type MenuAnchor, useContextMenu } from '@/ui/menu';
import { copyText, showCopyToast } from '@/ui/toasts';
import { WorkspaceScreen } from '../../kit';
import {
  useWorkspaceAccess,
  useWorkspaceDomains,
  useWorkspaceMembers,
} from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { DeleteMemberSheet, type DeleteMemberSheetHandle } from '../actions/DeleteMemberSheet';
import { useMemberListActions } from '../actions/useMemberListActions';
import { USERS_LIST_COPY } from './listTexts';
import { MembersList } from './MembersList';
import {
  getMemberRowMenuItems,
  getToggledMemberRole,
  isMemberRowMenuActionId,
  type MemberRowActionId,
} from './memberRowActions';
import { toContextMenuItem } from './toContextMenuItem';
import { useMembersListView } from './useMembersListView';

/** The list of the organisation's members, with a menu of actions for each. */
export function WorkspaceUsers({ route, navigation }: NativeStackScreenProps<RouteParams, 'WorkspaceUsers'>) {
  const { role } = useWorkspaceAccess();
  const { allMembers } = useWorkspaceMembers();
  const { actorDomain, actorMemberDomain } = useWorkspaceDomains();
  const list = useMembersListView(route.params?.domainId);
  const menu = useContextMenu();
  const deleteSheet = useRef<DeleteMemberSheetHandle>(null);

  // Searches all members, not the filtered list, so a member whom the filter hides is still found.
  // Gives undefined once the member is gone.
  const getMember = useStableCallback((memberId: string) => allMembers.find(({ id }) => id === memberId));
  const actions = useMemberListActions({
    role,
    actorDomainTitle: actorMemberDomain,
    getMember,
    deleteSheetRef: deleteSheet,
    onShowActive: () => list.setFilter('active'),
  });

  const getRights = (member: WorkspaceMemberRecord) => getMemberRowActions(role, member, actorMemberDomain);
  const open = (memberId: string) => navigation.navigate(Paths.WorkspaceMember, { memberId });
  // Looks the member up again, because the drawn record may be older than the data. If the member
  // is gone or may no longer be managed, the tap does nothing. The stable callback keeps its
  // identity for the memoised rows.
  const openMember = useStableCallback(({ id }: WorkspaceMemberRecord) => {
    const member = getMember(id);
    if (member && canManageMember(role, member, actorMemberDomain)) open(id);
  });
  // Asks for canEdit at the time of the choice, since rights may have changed while the menu was
  // open.
  const editMember = useStableCallback((memberId: string) => {
    const member = getMember(memberId);
    if (member && getRights(member).canEdit) open(memberId);
  });

  // The Record type makes the compiler demand a handler for every action id. `drawn` is the record
  // from which the menu was built.
  const carryOut: Record<MemberRowActionId, (memberId: string, drawn: WorkspaceMemberRecord) => void> = {
    edit: editMember,
    // Uses the drawn record on purpose: the user chose by its label. If the role changed
    // meanwhile, toggling the newest record would do the opposite of what the label said.
    toggleAdmin: (memberId, drawn) => void actions.setAdmin(memberId, getToggledMemberRole(drawn)),
    delete: actions.requestDelete,
    restore: actions.requestRestore,
    deleteForever: actions.requestDeleteForever,
  };
  const openMenu = useStableCallback((member: WorkspaceMemberRecord, anchor?: MenuAnchor) => {
    const items = getMemberRowMenuItems(getRights(member), member);
    // Without this, a member with no permitted actions would get an empty menu.
    if (items.length === 0) return;
    menu.show({
      anchor,
      items: items.map((item) => toContextMenuItem(item, member)),
      onSelect: (id) => {
        if (isMemberRowMenuActionId(id)) carryOut[id](member.id, member);
      },
    });
  });
  // The toast appears only if copying reports success.
  const copyEmail = useStableCallback(async ({ domainAddress }: WorkspaceMemberRecord) => {
    if (await copyText(domainAddress)) showCopyToast(USERS_LIST_COPY.emailCopied);
  });

  // Passes on the domain to which the list is limited, if there is one.
  const addUser = () =>
    navigation.navigate(Paths.WorkspaceCreateMember, list.domainId ? { domainId: list.domainId } : undefined);
  // Needs both the right role and a known actorDomain; otherwise the footer stays empty.
  const canAdd = canCreateMember(role) && actorDomain !== null;
  return (
    <WorkspaceScreen
      footer={
        canAdd && (
          <Button fullWidth onPress={addUser} testID="workspace-users-add" title={USERS_LIST_COPY.addUser} />
        )
      }
      scrollable={false}
      section="users"
      testID="workspace-users-screen"
      title={USERS_LIST_COPY.title}
    >
      <MembersList
        busyIds={actions.busyIds}
        getRowAccess={(member) => ({
          canOpen: canManageMember(role, member, actorMemberDomain),
          hasActions: hasAnyMemberRowAction(getRights(member)),
        })}
        list={list}
        onCopyEmail={copyEmail}
        onOpen={openMember}
        onOpenMenu={openMenu}
      />
      <DeleteMemberSheet
        ref={deleteSheet}
        isSubmitting={actions.isDeleting}
        onConfirm={(member, addressId) => void actions.confirmDelete(member, addressId)}
      />
    </WorkspaceScreen>
  );
}
