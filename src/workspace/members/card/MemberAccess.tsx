/*
 * Shows the sign-in actions for a member: unlocking, offered only while sign-in is locked, and a
 * password reset. Both the handlers and the running state come from `actions`, so this card keeps
 * no state.
 */
import { RowDivider } from '@/ui/pages';
import { WorkspaceSectionCard } from '../../kit';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY } from '../form/formTexts';
import { ActionRow } from './ActionRow';
import type { MemberActions } from './useMemberActions';

interface MemberAccessProps {
  member: WorkspaceMemberRecord;
  actions: MemberActions;
}

/** Resets a member's password and unlocks sign-in. */
export function MemberAccess({ member, actions }: MemberAccessProps) {
  const { running, unlock, requestReset } = actions;
  // Any running action, a save included, disables both rows, but the spinner appears only on the
  // row whose own action runs.
  const isBusy = running !== undefined;
  // Only an explicit false counts. If the flag is missing, the reset stays available.
  const hasOwnPassword = member.needChangePassword === false;
  return (
    <WorkspaceSectionCard testID="workspace-member-access" title={MEMBER_CARD_COPY.accessTitle}>
      {member.signInLocked && (
        <>
          <ActionRow
            disabled={isBusy}
            isRunning={running === 'unlock'}
            label={MEMBER_CARD_COPY.unlockSignIn}
            onPress={unlock}
            subtitle={MEMBER_CARD_COPY.unlockSignInCaption}
          />
          <RowDivider />
        </>
      )}
      <ActionRow
        disabled={isBusy}
        isDangerous
        isRunning={running === 'reset'}
        label={MEMBER_CARD_COPY.resetPassword}
        onPress={hasOwnPassword ? undefined : requestReset}
        subtitle={hasOwnPassword ? MEMBER_CARD_COPY.resetPasswordOwnedCaption : undefined}
      />
    </WorkspaceSectionCard>
  );
}
