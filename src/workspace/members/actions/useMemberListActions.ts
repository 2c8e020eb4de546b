import { type RefObject, useRef, useState } from 'react';
import type { DomainRole } from '@/accounts/types';
import { getMemberRowActions, type WorkspaceAccess } from '@/accounts/workspaceRoles';
import { type ChangeEnd, isNotSent, sayUnknown, waitForEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { enterpriseApi } from '../../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG, setMemberRole } from '../../memberListCache';
import { getEnterpriseErrorMessage, isEnterprisePaymentRequiredError } from '../../organization/failures';
import type { WorkspaceMemberRecord } from '../../types';
import {
  DELETE_FOREVER_COPY,
  RESTORE_MEMBER_COPY,
  USERS_LIST_ERRORS,
  USERS_LIST_TOASTS,
} from '../list/listTexts';
import { buildDeleteMemberBody, isMemberRowActionAllowed, type MemberRowActionId } from '../list/rowMenu';
import { bringMemberBack, changeMember, removeMember } from '../memberChanges';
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

interface Wish {
  change: AppThunk<Promise<ChangeEnd>>;
  /** Ahead of the answer. */
  show?: () => void;
  undo?: () => void;
  done: string;
  failed: string;
  /** Goes on after "We can't tell yet whether". */
  whether: string;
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

  /**
   * One request for a member at a time. True when the service did it, and the account that asked is still on screen;
   * `undo` takes back what was shown ahead of a refusal.
   */
  const change = async (memberId: string, wish: Wish): Promise<boolean> => {
    if (!markBusy(memberId)) return false;
    wish.show?.();
    const end = await waitForEnd(dispatch(wish.change), () => showInfoToast(sayUnknown(wish.whether)));
    clearBusy(memberId);
    if (end.kind === 'failed') {
      wish.undo?.();
      if (!isNotSent(end.error)) tellFailure(end.error, wish.failed);
    }
    if (end.kind === 'done') {
      // A list that was asked for before the change may have arrived meanwhile.
      wish.show?.();
      showSuccessToast(wish.done);
    }
    return end.kind === 'done';
  };

  /** The role is the one that the menu named: another administrator may have given it meanwhile. */
  const setAdmin = useStableCallback(async (memberId: string, role: 'admin' | 'member') => {
    const member = findAllowed(memberId, 'toggleAdmin');
    if (!member) return;
    await change(memberId, {
      change: changeMember(member, { role }),
      show: () => showRole(memberId, role),
      undo: () => showRole(memberId, member.domainRole),
      done: role === 'admin' ? USERS_LIST_TOASTS.adminGranted : USERS_LIST_TOASTS.adminRevoked,
      failed: USERS_LIST_ERRORS.roleUpdateFailed,
      whether: role === 'admin' ? 'admin access was granted' : 'admin access was revoked',
    });
  });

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
      const isDeleted = await change(memberId, {
        change: removeMember(memberId, buildDeleteMemberBody({ forwardToAddressId })),
        done: USERS_LIST_TOASTS.userDeleted,
        failed: USERS_LIST_ERRORS.deleteFailed,
        whether: 'the user was deleted',
      });
      isDeletingNow.current = false;
      setDeleting(false);
      if (isDeleted) deleteSheetRef.current?.dismiss(memberId);
    },
  );

  const restore = useStableCallback(async (memberId: string) => {
    if (!findAllowed(memberId, 'restore')) return;
    const isRestored = await change(memberId, {
      change: bringMemberBack(memberId),
      done: USERS_LIST_TOASTS.userRestored,
      failed: USERS_LIST_ERRORS.restoreFailed,
      whether: 'the user was restored',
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
    const isDeleted = await change(memberId, {
      change: removeMember(memberId, buildDeleteMemberBody({ immediate: true })),
      done: USERS_LIST_TOASTS.userDeletedForever,
      failed: USERS_LIST_ERRORS.deleteFailed,
      whether: 'the user was deleted',
    });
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
    setAdmin,
    requestDelete,
    confirmDelete,
    requestRestore,
    requestDeleteForever,
  };
}

export type MemberListActions = ReturnType<typeof useMemberListActions>;
