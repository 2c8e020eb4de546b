/*
 * Shows the editable fields of a member and the choice of role. Values, errors, setters and field
 * refs all come from `form`, so edits stay there until the card's save button is pressed. The
 * keyboard's "next" key leads from name to username to contact address through those refs. Text
 * fields and role are locked by separate rules: the first by deletion, the second by
 * `canChangeRole`.
 */
import type { DomainRole } from '@/accounts/types';
import { SettingsField } from '@/ui/pages';
import { MEMBER_ROLE_LABELS } from '../../kit';
import { useWorkspaceDomains } from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY, MEMBER_FULL_NAME_MAX_LENGTH } from '../form/formTexts';
import { MemberFormCard } from '../form/MemberFormCard';
import { MemberOptionList } from '../form/MemberOptionList';
import { MemberUsernameInput } from '../form/MemberUsernameInput';
import { getAddressDomainSuffix, getDomainEmailSuffix } from '../form/memberForm';
import type { MemberForm } from './useMemberForm';

interface MemberDetailsProps {
  member: WorkspaceMemberRecord;
  form: MemberForm;
  canChangeRole: boolean;
  /**
   * False while the contact address hasn't been read. Only that field is locked then, and the name
   * and username can still be changed.
   */
  isContactKnown: boolean;
}

export function MemberDetails({ member, form, canChangeRole, isContactKnown }: MemberDetailsProps) {
  // The administrator's domain is a fallback for the text after the username, used only if the
  // member's own address yields no domain.
  const { actorDomain } = useWorkspaceDomains();
  const { fields, values, errors } = form;
  // Deleted members keep their fields on show, but none of the three can be edited.
  const isEditable = !member.deleted;
  return (
    <>
      <MemberFormCard testID="workspace-member-details">
        <SettingsField
          ref={fields.name}
          autoCapitalize="words"
          editable={isEditable}
          error={errors.name}
          label={MEMBER_CARD_COPY.nameLabel}
          maxLength={MEMBER_FULL_NAME_MAX_LENGTH}
          onChangeText={form.setName}
          onSubmitEditing={() => fields.username.current?.focus()}
          returnKeyType="next"
          submitBehavior="submit"
          testID="workspace-member-name"
          value={values.name}
        />
        <MemberUsernameInput
          ref={fields.username}
          domainSuffix={getAddressDomainSuffix(member.domainAddress) || getDomainEmailSuffix(actorDomain)}
          editable={isEditable}
          error={errors.username}
          label={MEMBER_CARD_COPY.emailLabel}
          onChangeText={form.setUsername}
          onSubmitEditing={() => fields.contactEmail.current?.focus()}
          returnKeyType="next"
          submitBehavior="submit"
          testID="workspace-member-username"
          value={values.username}
        />
        <SettingsField
          ref={fields.contactEmail}
          autoCapitalize="none"
          autoCorrect={false}
          editable={isEditable && isContactKnown}
          error={errors.contactEmail}
          keyboardType="email-address"
          label={MEMBER_CARD_COPY.contactLabel}
          onChangeText={form.setContactEmail}
          placeholder={MEMBER_CARD_COPY.contactPlaceholder}
          returnKeyType="done"
          testID="workspace-member-contact"
          value={values.contactEmail}
        />
      </MemberFormCard>
      <MemberOptionList
        caption={describeRoleRule(member, canChangeRole)}
        disabled={!canChangeRole}
        onChange={form.setRole}
        options={getRoles(member).map((value) => ({ value, label: MEMBER_ROLE_LABELS[value] }))}
        testID="workspace-member-role"
        title={MEMBER_CARD_COPY.roleTitle}
        value={values.role}
      />
    </>
  );
}

/**
 * An owner's list holds just the owner role, so the current value is always among the options. For
 * others that role is missing, so nobody can be made an owner here.
 */
const getRoles = ({ domainRole }: WorkspaceMemberRecord): DomainRole[] =>
  domainRole === 'owner' ? ['owner'] : ['admin', 'member'];

/**
 * Explains why the role is locked. The order matters: a deleted member gets no caption even though
 * the role is locked, and after that an owner gets a different reason from an admin or member.
 */
function describeRoleRule(member: WorkspaceMemberRecord, canChangeRole: boolean): string | undefined {
  if (member.deleted || canChangeRole) return undefined;
  return member.domainRole === 'owner'
    ? MEMBER_CARD_COPY.roleOwnerCaption
    : MEMBER_CARD_COPY.roleOwnerOnlyCaption;
}
