import { useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { getCreatableMemberRoles } from '@/accounts/workspaceRoles';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import {
  useWorkspaceAccess,
  useWorkspaceDomains,
  useWorkspaceMembers,
} from '../../organization/useWorkspace';
import { submitCreateMember } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { waitForFlow } from '../flows/waitForFlow';
import {
  getDefaultCreateRole,
  getMemberUsernameError,
  normalizeMemberUsername,
  resolveCreateMemberDomains,
} from '../form/memberForm';
import { useMemberFields } from '../form/useMemberFields';

interface CreatedMember {
  memberId: string;
  password: string;
  isAccountCurrent: () => boolean;
}

interface Typed {
  name: string;
  username: string;
  /** Set once the user has chosen another than the preselected one. */
  role?: 'admin' | 'member';
  domainId?: string;
}

const NOTHING_TYPED: Typed = { name: '', username: '' };

/** The form for a new member, up to the one-time password. */
export function useMemberCreation(requestedDomainId?: string) {
  const { role: actorRole } = useWorkspaceAccess();
  const { domains, actorDomain } = useWorkspaceDomains();
  const { allMembers } = useWorkspaceMembers();
  const { triggerError, triggerSuccess } = useHaptics();
  const { checkAvailability, createMember } = useMemberRequests();
  const fields = useMemberFields();
  const [created, setCreated] = useState<CreatedMember>();

  const form = useForm({
    initial: NOTHING_TYPED,
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, username }) => {
      if (!domain || !role) return;
      const { isCurrent } = guardAccount();
      const input = { name, username, role, domain };
      const result = await waitForFlow(
        submitCreateMember({ input, members: allMembers, isCurrent, checkAvailability, createMember }),
        'the user was created',
      );
      if (result.kind === 'created') {
        triggerSuccess();
        setCreated({ memberId: result.memberId, password: result.password, isAccountCurrent: isCurrent });
      }
      if (result.kind !== 'invalid' && result.kind !== 'error') return;
      triggerError();
      const errors = result.kind === 'invalid' ? result.errors : showMemberFlowError(result.error);
      fields.showWrong(errors);
      return errors;
    },
  });

  const roles = getCreatableMemberRoles(actorRole);
  const role = roles.find((one) => one === form.values.role) ?? getDefaultCreateRole(roles);
  const choice = resolveCreateMemberDomains({ actorRole, actorDomain, domains, requestedDomainId });
  const findDomain = (wanted?: string | null) => choice.options.find(({ id }) => id === wanted);
  const domain = findDomain(form.values.domainId) ?? findDomain(choice.initialDomainId);

  return {
    form,
    fields,
    created,
    roles,
    role,
    domains: choice.options,
    domain,
    setUsername: (text: string) => {
      const username = normalizeMemberUsername(text);
      form.set('username', username);
      form.setErrors((errors) => ({ ...errors, username: getMemberUsernameError(username) }));
    },
    setDomain: (domainId: string) => {
      form.set('domainId', domainId);
      // An address that is taken in one domain may be free in another.
      form.setErrors(({ username: _gone, ...errors }) => errors);
    },
  };
}

export type MemberCreation = ReturnType<typeof useMemberCreation>;
