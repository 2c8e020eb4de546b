/*
 * Shows the page on which a workspace member is created and, afterwards, the one-time password.
 * The state comes from a single useMemberCreation call in CreateMemberPage, which hands it to
 * CreateMemberForm as one prop. As soon as that state holds a created member, the result replaces
 * the form. Input flows back through setUsername, setDomain and the form's own setters, and the
 * button and the keyboard's done key lead to the same submit.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { RouteParams } from '@/navigation/paths';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { Button } from '@/ui/controls';
import { SettingsField } from '@/ui/pages';
import {
  MEMBER_ROLE_LABELS,
  NeutralNotice,
  useNoWayBack,
  useOwnBack,
  WorkspaceScreen,
  withAccountScopedState,
} from '../../kit';
import { useWorkspaceDomains } from '../../organization/useWorkspace';
import {
  CREATE_MEMBER_COPY,
  MEMBER_FORM_ERRORS,
  MEMBER_FULL_NAME_MAX_LENGTH,
  ONE_TIME_PASSWORD_COPY,
} from '../form/formTexts';
import { MemberFormCard } from '../form/MemberFormCard';
import { MemberOptionList } from '../form/MemberOptionList';
import { MemberScrollView } from '../form/MemberScrollView';
import { MemberUsernameInput } from '../form/MemberUsernameInput';
import { getDomainEmailSuffix } from '../form/memberForm';
import { OneTimePasswordResult } from '../password/OneTimePasswordResult';
import { type MemberCreation, useMemberCreation } from './useMemberCreation';

/**
 * Decides between the result, the form and a notice. The requested domain is optional: a route
 * without params passes undefined to the hook, which then settles the initial domain without it.
 */
function CreateMemberPage({ route }: NativeStackScreenProps<RouteParams, 'WorkspaceCreateMember'>) {
  const creation = useMemberCreation(route.params?.domainId);
  // The creation hook reads the domains too, but gives out only those to choose from. The loading
  // state, the error and the retry are therefore taken from the query here.
  const { isFetching, error, refetch } = useWorkspaceDomains();
  const { created, domains } = creation;
  // One handler serves both useOwnBack and the screen's onBack, so that the two follow the same
  // rule while the request is pending.
  const ownBack = useNoWayBack(creation.form.isPending);
  useOwnBack(ownBack);
  const leave = useLeaveScreen();

  // This return must stay below the hooks: React needs the same hooks in the same order on each
  // render, also on the one where the created member first appears.
  if (created) {
    return (
      <WorkspaceScreen
        scrollable={false}
        section="users"
        testID="workspace-create-member-created"
        title={CREATE_MEMBER_COPY.createdTitle}
      >
        <OneTimePasswordResult
          {...created}
          description={ONE_TIME_PASSWORD_COPY.createdDescription}
          onDone={leave}
        />
      </WorkspaceScreen>
    );
  }
  // Loading and errors count only while there is no domain to offer. If a refetch fails while two
  // domains are known, the screen gets no error and the form is still rendered.
  const hasDomains = domains.length > 0;
  return (
    <WorkspaceScreen
      error={hasDomains ? undefined : error}
      isLoading={!hasDomains && isFetching}
      onBack={ownBack}
      onRetry={refetch}
      scrollable={false}
      section="users"
      testID="workspace-create-member"
      title={CREATE_MEMBER_COPY.title}
    >
      <MemberScrollView testID="workspace-create-member-form">
        {creation.domain && creation.role ? (
          <CreateMemberForm creation={creation} />
        ) : (
          <NeutralNotice message={MEMBER_FORM_ERRORS.domainUnavailable} />
        )}
      </MemberScrollView>
    </WorkspaceScreen>
  );
}

/**
 * Rendered only once a domain and a role are resolved. The domain list appears from two domains
 * on, as a single one leaves nothing to choose. The role list is shown even for a single role, but
 * then disabled and with a caption.
 */
function CreateMemberForm({ creation }: { creation: MemberCreation }) {
  const { form, fields, roles, role, domains, domain, setUsername, setDomain } = creation;
  // Nothing here waits for the promise, which void makes explicit: the outcome is handled in the
  // onSubmit of useMemberCreation.
  const submit = () => void form.submit();
  return (
    <>
      <MemberFormCard caption={CREATE_MEMBER_COPY.intro}>
        <SettingsField
          {...form.field('name')}
          ref={fields.name}
          autoCapitalize="words"
          autoComplete="off"
          label={CREATE_MEMBER_COPY.nameLabel}
          maxLength={MEMBER_FULL_NAME_MAX_LENGTH}
          onSubmitEditing={() => fields.username.current?.focus()}
          placeholder={CREATE_MEMBER_COPY.namePlaceholder}
          returnKeyType="next"
          submitBehavior="submit"
          testID="workspace-create-member-name"
          textContentType="name"
        />
        <MemberUsernameInput
          {...form.field('username')}
          ref={fields.username}
          domainSuffix={getDomainEmailSuffix(domain)}
          label={CREATE_MEMBER_COPY.emailLabel}
          onChangeText={setUsername}
          onSubmitEditing={submit}
          placeholder={CREATE_MEMBER_COPY.emailPlaceholder}
          returnKeyType="done"
          testID="workspace-create-member-username"
        />
      </MemberFormCard>
      {domains.length > 1 && (
        <MemberOptionList
          onChange={setDomain}
          options={domains.map((one) => ({ value: one.id, label: getDomainEmailSuffix(one) }))}
          testID="workspace-create-member-domain"
          title={CREATE_MEMBER_COPY.domainTitle}
          value={domain?.id}
        />
      )}
      <MemberOptionList
        caption={roles.length < 2 ? CREATE_MEMBER_COPY.roleAdminOnlyCaption : undefined}
        disabled={roles.length < 2}
        onChange={(chosen) => form.set('role', chosen)}
        options={roles.map((one) => ({ value: one, label: MEMBER_ROLE_LABELS[one] }))}
        testID="workspace-create-member-role"
        title={CREATE_MEMBER_COPY.roleTitle}
        value={role}
      />
      <Button
        fullWidth
        loading={form.isPending}
        onPress={submit}
        testID="workspace-create-member-submit"
        title={CREATE_MEMBER_COPY.submit}
      />
    </>
  );
}

/** Creates a member, then shows the one-time password for their first sign-in. */
export const WorkspaceCreateMember = withAccountScopedState(CreateMemberPage);
