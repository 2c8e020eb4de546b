import { type RefObject, useRef, useState } from 'react';
import type { DomainRole } from '@/accounts/types';
import { getMemberRowActions, type WorkspaceAccess } from '@/accounts/workspaceRoles';
import { type ChangeEnd, isNotSent, waitForEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { VorlixAlert } from '@/ui/alerts';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { enterpriseApi } from '../../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG, setMemberRole } from '../../memberListCache';
import {
  getEnterpriseErrorMessage,
  isEnterprisePaymentRequiredError,
} from '../../organization/serviceRefusals';
import type { WorkspaceMemberRecord } from '../../types';
import {
  DELETE_FOREVER_COPY,
  RESTORE_MEMBER_COPY,
  USERS_LIST_ERRORS,
  USERS_LIST_TOASTS,
} from '../list/listTexts';
import {
  buildDeleteMemberBody,
  isMemberRowActionAllowed,
  type MemberRowActionId,
} from '../list/memberRowActions';
import { bringMemberBack, changeMember, removeMember } from '../memberChanges';
import type { DeleteMemberSheetHandle } from './DeleteMemberSheet';
import { useBusyMembers } from './useBusyMembers';

export interface MemberListActionsOptions {
  role: WorkspaceAccess['role'];
  /** The domain whose members the signed-in administrator may manage. */
  actorDomainTitle: string | null;
  /** Returns the member's current record. */
  getMember: (memberId: string) => WorkspaceMemberRecord | undefined;
  deleteSheetRef: RefObject<DeleteMemberSheetHandle | null>;
  /** Called after a member was restored or deleted for good. */
  onShowActive: () => void;
  onDeletedForever?: () => void;
}

interface Wish {
  change: AppThunk<Promise<ChangeEnd>>;
  /** Shows the change before the service answers. */
  show?: () => void;
  undo?: () => void;
  done: string;
  failed: string;
  /** Completes "We can't tell yet whether …". */
  whether: string;
  /** Called if the result may not be known for long, so that nothing keeps the user waiting for it. */
  letGo?: () => void;
}

function tellFailure(failure: unknown, fallback: string): void {
  if (!isEnterprisePaymentRequiredError(failure))
    showErrorToast(getEnterpriseErrorMessage(failure, fallback));
}

/**
 * The actions on a member, from the list and from the member's page. The administrator's rights are checked when an
 * action is chosen and again when it is confirmed, against the member's current record.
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
  /** The member whose deletion holds the sheet open. */
  const deletedNow = useRef<string>(undefined);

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
   * Sends one request per member at a time. True if the service made the change and the account is still active. `undo`
   * is called if the service refuses.
   */
  const change = async (memberId: string, wish: Wish): Promise<boolean> => {
    if (!markBusy(memberId)) return false;
    wish.show?.();
    const end = await waitForEnd(dispatch(wish.change), (say) => {
      showInfoToast(say(wish.whether));
      wish.letGo?.();
    });
    clearBusy(memberId);
    if (end.kind === 'failed') {
      wish.undo?.();
      if (!isNotSent(end.error)) tellFailure(end.error, wish.failed);
    }
    if (end.kind === 'done') {
      // An older list may have arrived meanwhile and overwritten the change.
      wish.show?.();
      showSuccessToast(wish.done);
    }
    return end.kind === 'done';
  };

  /**
   * `role` is the one that the menu offered, not the opposite of the current one: another administrator may have
   * changed that.
   */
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
      if (deletedNow.current) return;
      deletedNow.current = memberId;
      setDeleting(true);
      const letGo = () => {
        if (deletedNow.current !== memberId) return;
        deletedNow.current = undefined;
        setDeleting(false);
      };
      const close = () => deleteSheetRef.current?.dismiss(memberId);
      const isDeleted = await change(memberId, {
        change: removeMember(memberId, buildDeleteMemberBody({ forwardToAddressId })),
        done: USERS_LIST_TOASTS.userDeleted,
        failed: USERS_LIST_ERRORS.deleteFailed,
        whether: 'the user was deleted',
        letGo: () => {
          letGo();
          close();
        },
      });
      letGo();
      if (isDeleted) close();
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
