/*
 * Puts together the body of a member's page from the record and the state in `card`. Details,
 * aliases, storage and management are placed for deleted members too, while the second factor,
 * sign-in actions and the save button are left out for them. If some details are missing, a note
 * takes the place of the second factor and sign-in cards, but saving stays possible. Deletion
 * starts in the management card and is confirmed in the sheet at the end.
 */
import { Button } from '@/ui/controls';
import { tryAgain, UnreadNote } from '@/ui/pages';
import { NeutralNotice } from '../../kit';
import { formatWorkspaceDate } from '../../organization/dates';
import { getMemberStorageUsage } from '../../organization/storage';
import { useStorageLimitGb } from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { DeleteMemberSheet } from '../actions/DeleteMemberSheet';
import { MemberSecondFactorCard } from '../factors/MemberSecondFactorCard';
import { MEMBER_CARD_COPY } from '../form/formTexts';
import { MemberAccess } from './MemberAccess';
import { MemberAliases } from './MemberAliases';
import { MemberDetails } from './MemberDetails';
import { MemberManagement } from './MemberManagement';
import { MemberStorageCard } from './MemberStorageCard';
import { MemberSummary } from './MemberSummary';
import type { MemberCardState } from './useMemberCard';
import type { MissingDetails } from './useMemberRecord';

interface MemberCardProps {
  member: WorkspaceMemberRecord;
  /**
   * Set while part of the record isn't known. It also locks the contact address field, so that an
   * unknown address isn't edited as if it were empty.
   */
  missing?: MissingDetails;
  /**
   * Created by the page, which outlives this card, so typed values survive when the card is
   * replaced for a while.
   */
  card: MemberCardState;
}

export function MemberCard({ member, missing, card }: MemberCardProps) {
  const { canChangeRole, rights, isBusy, actions, form, listActions, deleteSheet } = card;
  const limitGb = useStorageLimitGb();
  // The flag may be absent from a record, which counts as not deleted.
  const isDeleted = member.deleted === true;
  const usage = getMemberStorageUsage({ usedBytes: member.usedStorage, limitGb, isDeleted });
  return (
    <>
      <MemberSummary member={member} />
      {isDeleted && (
        <NeutralNotice
          message={describeDeletion(member)}
          testID="workspace-member-deleted-notice"
          tone="danger"
        />
      )}
      <MemberDetails canChangeRole={canChangeRole} form={form} isContactKnown={!missing} member={member} />
      <MemberAliases member={member} />
      <MemberStorageCard isDeleted={isDeleted} usage={usage} />
      {!isDeleted && (
        <>
          {missing ? (
            <Missing {...missing} />
          ) : (
            <>
              <MemberSecondFactorCard
                canDelete={card.isOwner && member.domainRole !== 'owner'}
                disabled={isBusy}
                member={member}
              />
              <MemberAccess actions={actions} member={member} />
            </>
          )}
          <Button
            disabled={!form.isDirty}
            fullWidth
            loading={actions.running === 'save'}
            onPress={form.save}
            testID="workspace-member-save"
            title={MEMBER_CARD_COPY.save}
          />
        </>
      )}
      <MemberManagement actions={listActions} isBusy={isBusy} memberId={member.id} rights={rights} />
      <DeleteMemberSheet
        ref={deleteSheet}
        isSubmitting={listActions.isDeleting}
        onConfirm={(subject, addressId) => void listActions.confirmDelete(subject, addressId)}
      />
    </>
  );
}

/**
 * Before a failure only the note is shown. Once there is an error, the note says so and a button
 * for reading again appears, built from the remaining fields.
 */
function Missing({ error, ...reading }: MissingDetails) {
  return (
    <>
      <UnreadNote hasFailed={!!error} />
      {!!error && <Button fullWidth variant="secondary" {...tryAgain(reading)} />}
    </>
  );
}

/**
 * If no date can be formatted from `purgeAt`, the notice without a date is used.
 */
function describeDeletion({ purgeAt }: WorkspaceMemberRecord): string {
  const date = formatWorkspaceDate(purgeAt);
  return date ? MEMBER_CARD_COPY.deletedPurgeNotice(date) : MEMBER_CARD_COPY.deletedNotice;
}
