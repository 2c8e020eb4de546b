/*
 * Offers deleting, restoring or deleting for good, depending on `rights`, and disappears if none
 * is allowed. The rows only ask for confirmation through `actions`, where the rights are checked
 * again against the current record.
 */
import type { MemberRowActions } from '@/accounts/workspaceRoles';
import { RowDivider } from '@/ui/pages';
import { WorkspaceSectionCard } from '../../kit';
import type { MemberListActions } from '../actions/useMemberListActions';
import { MEMBER_CARD_COPY } from '../form/formTexts';
import { ActionRow } from './ActionRow';

interface MemberManagementProps {
  memberId: string;
  /**
   * Decides which rows are visible. It isn't the final check, since the record may change between
   * drawing the row and pressing it.
   */
  rights: MemberRowActions;
  actions: MemberListActions;
  /** True during any action on this page. */
  isBusy: boolean;
}

/** Deletes or restores a member. */
export function MemberManagement({ memberId, rights, actions, isBusy }: MemberManagementProps) {
  const { canDelete, canRestore, canDeleteForever } = rights;
  // True only from the confirmation until the request ends. An open alert or delete sheet doesn't
  // count, so no spinner turns while the user is still deciding.
  const isRunning = actions.busyIds.has(memberId);
  if (!canDelete && !canRestore && !canDeleteForever) return null;
  return (
    <WorkspaceSectionCard testID="workspace-member-manage" title={MEMBER_CARD_COPY.manageTitle}>
      {canRestore && (
        <ActionRow
          disabled={isBusy}
          isRunning={isRunning}
          label={MEMBER_CARD_COPY.restoreUser}
          onPress={() => actions.requestRestore(memberId)}
        />
      )}
      {canRestore && canDeleteForever && <RowDivider />}
      {canDeleteForever && (
        <ActionRow
          disabled={isBusy}
          isDangerous
          label={MEMBER_CARD_COPY.deleteForever}
          onPress={() => actions.requestDeleteForever(memberId)}
        />
      )}
      {canDelete && (
        <ActionRow
          disabled={isBusy}
          isDangerous
          isRunning={isRunning}
          label={MEMBER_CARD_COPY.deleteUser}
          onPress={() => actions.requestDelete(memberId)}
          subtitle={MEMBER_CARD_COPY.deleteUserCaption}
        />
      )}
    </WorkspaceSectionCard>
  );
}
