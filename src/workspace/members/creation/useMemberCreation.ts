/*
 * Holds the state of the form for a new member and runs its submission. The form stores only what
 * the user typed or chose, while the effective role and domain are derived from it on each render,
 * together with what the current user may create. Submitting passes those derived values to
 * submitCreateMember, waits for the final end and then either stores the password for display or
 * returns the errors to the form.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { getCreatableMemberRoles } from '@/accounts/workspaceRoles';
import { waitForEnd } from '@/api/changes';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showInfoToast } from '@/ui/toasts';
import {
  useWorkspaceAccess,
  useWorkspaceDomains,
  useWorkspaceMembers,
} from '../../organization/useWorkspace';
import { submitCreateMember } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import {
  getDefaultCreateRole,
  getMemberUsernameError,
  normalizeMemberUsername,
  resolveCreateMemberDomains,
} from '../form/memberForm';
import { useMemberFields } from '../form/useMemberFields';
import { useShownPassword } from '../password/useShownPassword';

/**
 * The role and the domain stay undefined until the user chooses, so that the defaults can still
 * follow workspace data that arrives later.
 */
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
  const created = useShownPassword();

  const form = useForm({
    initial: NOTHING_TYPED,
    forgetsErrorsOnChange: true,
    // Uses domain and role, which are declared further down. That works because the callback runs
    // only after the render has assigned them.
    onSubmit: async ({ name, username }, isAwaited) => {
      if (!domain || !role) return;
      // Taken before the first await, so that isCurrent refers to the account that pressed submit
      // and not to one that became active meanwhile.
      const { isCurrent } = guardAccount();
      const input = { name, username, role, domain };
      const end = await waitForEnd(
        submitCreateMember({ input, members: allMembers, isCurrent, checkAvailability, createMember }),
        (say) => showInfoToast(say('the user was created')),
      );
      // An end of kind 'left' passes both checks below without any message, as the account has
      // changed.
      if (end.kind === 'done' && end.answer) {
        const { address, ...made } = end.answer;
        triggerSuccess();
        // The guard goes along with the password, so that the display can also tell whether its
        // account is still the current one.
        created.show({ ...made, isAccountCurrent: isCurrent }, address);
      }
      if (end.kind !== 'failed') return;
      triggerError();
      const errors = showMemberFlowError(end.error, isAwaited());
      // The same errors are used twice: the fields get them here, and returning them hands them to
      // the form.
      fields.showWrong(errors);
      return errors;
    },
  });

  const roles = getCreatableMemberRoles(actorRole);
  // A choice counts only while it is still allowed. If 'admin' was chosen and the roles shrink to
  // 'member', find gives undefined and the default applies.
  const role = roles.find((one) => one === form.values.role) ?? getDefaultCreateRole(roles);
  const choice = resolveCreateMemberDomains({ actorRole, actorDomain, domains, requestedDomainId });
  const findDomain = (wanted?: string | null) => choice.options.find(({ id }) => id === wanted);
  // The chosen domain wins, then the initial one. If neither is among the options, domain is
  // undefined: the page shows its notice and onSubmit returns early.
  const domain = findDomain(form.values.domainId) ?? findDomain(choice.initialDomainId);

  return {
    form,
    fields,
    created: created.shown,
    roles,
    role,
    domains: choice.options,
    domain,
    // Stores the normalized text, not the raw one, and checks that same text at once, so the error
    // matches what the field shows.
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
