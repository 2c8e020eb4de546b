/*
 * Chooses what a member's page shows: the card, a new password after a reset, or a loading or
 * error page. The record is looked up by the id in the route, and without one only the loading or
 * error page is possible. Once a record is known, the component that holds the form and the
 * actions stays mounted through all three.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { RouteParams } from '@/navigation/paths';
import { useNoWayBack, useOwnBack, WorkspaceScreen, withAccountScopedState } from '../../kit';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY, ONE_TIME_PASSWORD_COPY } from '../form/formTexts';
import { MemberScrollView } from '../form/MemberScrollView';
import { OneTimePasswordResult } from '../password/OneTimePasswordResult';
import { MemberCard } from './MemberCard';
import { useMemberCard } from './useMemberCard';
import { type MemberView, type MissingDetails, useMemberRecord } from './useMemberRecord';

function MemberPage({ route }: NativeStackScreenProps<RouteParams, 'WorkspaceMember'>) {
  const { member, view, missing } = useMemberRecord(route.params?.memberId);
  return member ? (
    <KnownMember member={member} missing={missing} view={view} />
  ) : (
    <InPlaceOfCard view={view} />
  );
}

interface KnownMemberProps {
  member: WorkspaceMemberRecord;
  missing?: MissingDetails;
  view: MemberView;
}

/** Stays mounted while the page shows an error or a password, so that typed values are kept. */
function KnownMember({ member, view, missing }: KnownMemberProps) {
  // Called before any early return, as React needs the same hooks on every render. The second
  // argument tells the hook whether the card is what the view calls for.
  const card = useMemberCard(member, view.kind === 'card');
  const { running, newPassword } = card.actions;
  // The password that a reset yields is shown by this component, so the page should stay until the
  // reset ends.
  const noWayBack = useNoWayBack(running === 'reset');
  // With a password on show, going back closes the password and returns to the page beneath. The
  // same handler serves `useOwnBack` and the card's header, so both ways back agree.
  const ownBack = newPassword.shown ? newPassword.close : noWayBack;
  useOwnBack(ownBack);

  // Tested before `view`, so that a record being read again, or failing to, can't take the
  // password off the screen.
  if (newPassword.shown) {
    return (
      <WorkspaceScreen
        onBack={newPassword.close}
        scrollable={false}
        section="users"
        testID="workspace-member-reset"
        title={MEMBER_CARD_COPY.resetTitle}
      >
        <OneTimePasswordResult
          {...newPassword.shown}
          description={ONE_TIME_PASSWORD_COPY.resetDescription}
          initialContactEmail={member.contactAddress ?? ''}
          onDone={newPassword.close}
        />
      </WorkspaceScreen>
    );
  }
  if (view.kind !== 'card') return <InPlaceOfCard isDeleted={member.deleted} view={view} />;
  return (
    <WorkspaceScreen
      onBack={ownBack}
      scrollable={false}
      section="users"
      testID="workspace-member"
      title={member.deleted ? MEMBER_CARD_COPY.deletedTitle : MEMBER_CARD_COPY.title}
    >
      <MemberScrollView testID="workspace-member-card">
        <MemberCard card={card} member={member} missing={missing} />
      </MemberScrollView>
    </WorkspaceScreen>
  );
}

/**
 * Stands in for the card. Text and retry exist only on a failed view, so they are read through
 * `failure`, which is undefined otherwise.
 */
function InPlaceOfCard({ view, isDeleted = false }: { view: MemberView; isDeleted?: boolean }) {
  const failure = view.kind === 'failed' ? view : undefined;
  return (
    <WorkspaceScreen
      error={failure}
      errorMessage={failure?.text}
      isLoading={view.kind === 'loading'}
      onRetry={failure?.retry}
      section="users"
      testID="workspace-member"
      title={isDeleted ? MEMBER_CARD_COPY.deletedTitle : MEMBER_CARD_COPY.title}
    />
  );
}

/** A member's page: details, sign-in, storage, and the actions of an administrator. */
export const WorkspaceMember = withAccountScopedState(MemberPage);
