import { type RefObject, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import type { DomainRole } from '@/accounts/types';
import { getMemberRowActions, type WorkspaceAccess } from '@/accounts/workspaceRoles';
import { useAppDispatch } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import { enterpriseApi } from '../../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG, setMemberRole } from '../../memberListCache';
import { getEnterpriseErrorMessage, isEnterprisePaymentRequiredError } from '../../organization/failures';
import type { WorkspaceMemberRecord } from '../../types';
import { bringMemberBack, removeMember } from '../comingAndGoing';
import {
  DELETE_FOREVER_COPY,
  RESTORE_MEMBER_COPY,
  USERS_LIST_ERRORS,
  USERS_LIST_TOASTS,
} from '../list/listTexts';
import {
  buildDeleteMemberBody,
  getToggledMemberRole,
  isMemberRowActionAllowed,
  type MemberRowActionId,
} from '../list/rowMenu';
import type { DeleteMemberSheetHandle } from './DeleteMemberSheet';
import { useBusyMembers } from './useBusyMembers';

export interface MemberListActionsOptions {
  role: WorkspaceAccess['role'];
  /** Where the actor's own members are. */
  actorDomainTitle: string | null;
  /** As the member is now. */
  getMember: (memberId: string) => WorkspaceMemberRecord | undefined;
  deleteSheetRef: RefObject<DeleteMemberSheetHandle | null>;
  /** After a member came back or went for good. */
  onShowActive: () => void;
  onDeletedForever?: () => void;
}

function tellFailure(failure: unknown, fallback: string): void {
  if (!isEnterprisePaymentRequiredError(failure))
    showErrorToast(getEnterpriseErrorMessage(failure, fallback));
}

/**
 * What an administrator does to a member from a list or from the member's page. Rights are judged when an action begins and
 * again when it is confirmed, by what is known of the member then.
 */
export function useMemberListActions({
  role: actorRole,
  actorDomainTitle,
  getMember,
  deleteSheetRef,
  onShowActive,
  onDeletedForever,
}: MemberListActionsOptions) {
  const dispatch = useAppDispatch();
  const { busyIds, markBusy, clearBusy } = useBusyMembers();
  const [isDeleting, setDeleting] = useState(false);
  const isDeletingNow = useRef(false);

  const findAllowed = (memberId: string, action: MemberRowActionId) => {
    const member = getMember(memberId);
    if (!member) return undefined;
    const rights = getMemberRowActions(actorRole, member, actorDomainTitle);
    return isMemberRowActionAllowed(rights, action) ? member : undefined;
  };

  const showRole = (memberId: string, role: DomainRole) =>
    dispatch(
      enterpriseApi.util.updateQueryData('getMembers', MEMBERS_ALL_QUERY_ARG, (list) =>
        setMemberRole(list, memberId, role),
      ),
    );

  const toggleAdmin = useStableCallback(async (memberId: string) => {
    const member = findAllowed(memberId, 'toggleAdmin');
    if (!member || !markBusy(memberId)) return;
    const guard = guardAccount();
    const role = getToggledMemberRole(member);
    showRole(memberId, role);
    const { data, error } = await dispatch(
      enterpriseApi.endpoints.updateMember.initiate({ memberId, role }, { track: false }),
    );
    clearBusy(memberId);
    if (!guard.isCurrent()) return;
    if (error) {
      showRole(memberId, member.domainRole);
      tellFailure(error, USERS_LIST_ERRORS.roleUpdateFailed);
      return;
    }
    // A list that was asked for before the change may have arrived meanwhile.
    showRole(memberId, data.result?.domainRole ?? role);
    showSuccessToast(role === 'admin' ? USERS_LIST_TOASTS.adminGranted : USERS_LIST_TOASTS.adminRevoked);
  });

  /** True when the service did it, and the account that asked is still on screen. */
  const carryOut = async (
    memberId: string,
    change: AppThunk<Promise<unknown>>,
    texts: { done: string; failed: string },
  ): Promise<boolean> => {
    if (!markBusy(memberId)) return false;
    const guard = guardAccount();
    const error = await dispatch(change);
    clearBusy(memberId);
    if (!guard.isCurrent()) return false;
    if (error) tellFailure(error, texts.failed);
    else showSuccessToast(texts.done);
    return !error;
  };

  const requestDelete = useStableCallback((memberId: string) => {
    const member = findAllowed(memberId, 'delete');
    if (member) deleteSheetRef.current?.present(member);
  });

  const confirmDelete = useStableCallback(
    async ({ id: memberId }: WorkspaceMemberRecord, forwardToAddressId?: string) => {
      if (!findAllowed(memberId, 'delete')) {
        deleteSheetRef.current?.dismiss();
        return;
      }
      if (isDeletingNow.current) return;
      isDeletingNow.current = true;
      setDeleting(true);
      const isDeleted = await carryOut(
        memberId,
        removeMember(memberId, buildDeleteMemberBody({ forwardToAddressId })),
        { done: USERS_LIST_TOASTS.userDeleted, failed: USERS_LIST_ERRORS.deleteFailed },
      );
      isDeletingNow.current = false;
      setDeleting(false);
      if (isDeleted) deleteSheetRef.current?.dismiss(memberId);
    },
  );

  const restore = useStableCallback(async (memberId: string) => {
    if (!findAllowed(memberId, 'restore')) return;
    const isRestored = await carryOut(memberId, bringMemberBack(memberId), {
      done: USERS_LIST_TOASTS.userRestored,
      failed: USERS_LIST_ERRORS.restoreFailed,
    });
    if (isRestored) onShowActive();
  });

  const requestRestore = useStableCallback((memberId: string) => {
    const member = findAllowed(memberId, 'restore');
    if (!member) return;
    const { title, description, cancel, confirm } = RESTORE_MEMBER_COPY;
    VorlixAlert.alert(title, description(member.domainAddress), [
      { text: cancel, style: 'cancel' },
      { text: confirm, onPress: () => void restore(memberId) },
    ]);
  });

  const deleteForever = useStableCallback(async (memberId: string) => {
    if (!findAllowed(memberId, 'deleteForever')) return;
    const isDeleted = await carryOut(
      memberId,
      removeMember(memberId, buildDeleteMemberBody({ immediate: true })),
      { done: USERS_LIST_TOASTS.userDeletedForever, failed: USERS_LIST_ERRORS.deleteFailed },
    );
    if (!isDeleted) return;
    onShowActive();
    onDeletedForever?.();
  });

  const requestDeleteForever = useStableCallback((memberId: string) => {
    if (!findAllowed(memberId, 'deleteForever')) return;
    const { title, description, cancel, confirm } = DELETE_FOREVER_COPY;
    VorlixAlert.alert(title, description, [
      { text: cancel, style: 'cancel' },
      { text: confirm, style: 'destructive', onPress: () => void deleteForever(memberId) },
    ]);
  });

  return {
    busyIds,
    isDeleting,
    toggleAdmin,
    requestDelete,
    confirmDelete,
    requestRestore,
    requestDeleteForever,
  };
}

export type MemberListActions = ReturnType<typeof useMemberListActions>;
