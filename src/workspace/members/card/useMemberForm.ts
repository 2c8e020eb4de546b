/*
 * Holds what the user types on a member's page and sends the difference from the record. The form
 * state pairs the typed values with the record values they started from; when the record changes,
 * the pair is rebased during render. Saving goes through the `run` passed in, so it can't overlap
 * the page's other actions. Its end either closes the page or puts errors on the fields.
 */
import { useMemo, useState } from 'react';
import type { FieldErrors } from '@/ui/forms';
import { useHaptics, useIsOpen, useStableCallback } from '@/ui/hooks';
import { showSuccessToast } from '@/ui/toasts';
import { useWorkspaceDomains, useWorkspaceMembers } from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { submitMemberUpdate } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { MEMBER_CARD_COPY } from '../form/formTexts';
import {
  buildUpdateMemberPayload,
  getMemberFormValues,
  getMemberUsernameError,
  type MemberFormValues,
  normalizeMemberUsername,
  rebaseMemberForm,
  resolveMemberDomain,
} from '../form/memberForm';
import { useMemberFields } from '../form/useMemberFields';
import type { MemberActions } from './useMemberActions';

interface MemberFormOptions {
  member: WorkspaceMemberRecord;
  canChangeRole: boolean;
  run: MemberActions['run'];
  onSaved: () => void;
}

/** The form on a member's page. If the record changes elsewhere, fields that the user hasn't touched follow it. */
export function useMemberForm({ member, canChangeRole, run, onSaved }: MemberFormOptions) {
  const { allMembers } = useWorkspaceMembers();
  const { domains, actorDomain } = useWorkspaceDomains();
  const { triggerError, triggerSuccess } = useHaptics();
  const { checkAvailability, updateMember } = useMemberRequests();
  const fields = useMemberFields();
  const isPageOpen = useIsOpen();
  // Must stay the same object for as long as the record does, because it is compared by identity
  // below. A new object on every render would set the state each time and never settle.
  const server = useMemo(() => getMemberFormValues(member), [member]);
  const [form, setForm] = useState({ server, values: server });
  const [errors, setErrors] = useState<FieldErrors<MemberFormValues>>({});
  // Sets state while rendering, so React renders again at once with the rebased values. The new
  // state holds this very `server`, which makes the condition false the next time.
  if (server !== form.server) {
    setForm({ server, values: rebaseMemberForm(form.values, form.server, server) });
  }
  // A deleted member can't be edited: the form shows the record, and typed values return if the member is restored.
  const isDeleted = member.deleted === true;
  const values = isDeleted ? server : form.values;

  const set = <Name extends keyof MemberFormValues>(
    name: Name,
    value: MemberFormValues[Name],
    error?: string,
  ) => {
    // Both updates start from the latest state, so two edits in a row don't undo each other.
    // Without an `error`, the field's old message is cleared as soon as the user types.
    setForm((before) => ({ ...before, values: { ...before.values, [name]: value } }));
    setErrors((before) => ({ ...before, [name]: error }));
  };

  // Compares the saved record with the values on screen now, not with those that `save` sent. If
  // "Mia Berg" was saved and the field meanwhile says "Mia Bergen", one difference remains and the
  // page stays open.
  const leaveWith = useStableCallback((saved: WorkspaceMemberRecord) => {
    // Stay if the user has typed more while the request was under way.
    if (Object.keys(buildUpdateMemberPayload({ member: saved, values })).length === 0) onSaved();
  });

  const save = async () => {
    const domain = resolveMemberDomain({ member, domains, actorDomain });
    const end = await run('save', (isCurrent) =>
      submitMemberUpdate({
        member,
        values,
        canChangeRole,
        domain,
        isCurrent,
        checkAvailability,
        updateMember,
        members: allMembers,
      }),
    );
    if (end?.kind === 'done' && end.answer) {
      triggerSuccess();
      showSuccessToast(MEMBER_CARD_COPY.saved);
      leaveWith(end.answer);
    }
    if (end?.kind === 'failed') {
      const { error } = end;
      triggerError();
      const wrong = showMemberFlowError(error, isPageOpen());
      // An `invalid` error replaces the earlier messages altogether. After another kind, they stay
      // and the new ones are laid over them: a name error survives when just the username is
      // reported.
      setErrors((before) => (error.kind === 'invalid' ? wrong : { ...before, ...wrong }));
      fields.showWrong(wrong);
    }
  };

  // The role is taken out because it counts as an edit only for a user who may change it. If the
  // role is the sole difference and `canChangeRole` is false, the form isn't dirty.
  const { role, ...edits } = buildUpdateMemberPayload({ member, values });
  return {
    fields,
    values,
    errors: isDeleted ? {} : errors,
    setName: (name: string) => set('name', name),
    setUsername: (text: string) => {
      const username = normalizeMemberUsername(text);
      // The username that the member already has gets no error, even if it wouldn't pass today's
      // check. Going back to it clears the message.
      set('username', username, username === server.username ? undefined : getMemberUsernameError(username));
    },
    setContactEmail: (contactEmail: string) => set('contactEmail', contactEmail),
    setRole: (chosen: MemberFormValues['role']) => set('role', chosen),
    isDirty: !isDeleted && (Object.keys(edits).length > 0 || (canChangeRole && role !== undefined)),
    save: () => void save(),
  };
}

export type MemberForm = ReturnType<typeof useMemberForm>;
