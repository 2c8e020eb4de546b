import { normalizeRecoveryEmail } from '@/auth/recoveryEmail/recoveryEmailValidation';
import type {
  MemberCreateBody,
  MemberUpdateBody,
  WorkspaceDomainRecord,
  WorkspaceMemberRecord,
} from '../../types';
import { MEMBER_FORM_ERRORS, ONE_TIME_PASSWORD_COPY } from '../form/formTexts';
import {
  buildMemberAddress,
  buildUpdateMemberPayload,
  getContactEmailError,
  getMemberFullNameError,
  getMemberUsernameError,
  isAddressTakenLocally,
  type MemberFormValues,
  normalizeMemberUsername,
} from '../form/memberForm';
import {
  EMAIL_TAKEN,
  type MemberFlowError,
  resolveAvailabilityError,
  resolveCreateMemberError,
  resolveInviteError,
  resolveUpdateMemberError,
} from './memberFailures';
import { createOneTimePassword, type OneTimePassword } from './oneTimePassword';

/**
 * What the forms of members do with the service, from the check of what was typed to the one result that the screen shows.
 * Nothing is thrown. Each asks its guard after every wait: what was begun for one account ends with it.
 */

export type MemberFlowResult =
  /** Another account is on screen. */
  | { kind: 'aborted' }
  | { kind: 'invalid'; errors: { name?: string; username?: string; contactEmail?: string } }
  | { kind: 'error'; error: MemberFlowError }
  | { kind: 'created'; memberId: string; address: string; password: string }
  | { kind: 'unchanged' }
  | { kind: 'saved'; member: WorkspaceMemberRecord }
  | { kind: 'reset'; password: string }
  | { kind: 'unlocked' }
  | { kind: 'sent' };

/** The requests resolve to the answer and reject with its failure. */
type CheckAvailability = (wish: { domainId: string; username: string }) => Promise<{ success?: boolean }>;
type UpdateMember = (
  change: { memberId: string } & MemberUpdateBody,
) => Promise<{ result: WorkspaceMemberRecord }>;
type Guarded<Wish> = Wish & { isCurrent: () => boolean };

const ABORTED: MemberFlowResult = { kind: 'aborted' };
const fail = (error: MemberFlowError): MemberFlowResult => ({ kind: 'error', error });
const toast = (message: string): MemberFlowResult => fail({ kind: 'toast', message });

type Outcome<Answer> = { answer: Answer } | { failure: unknown };

/** Null when the account changed before the request or until its answer. */
async function ask<Answer>(
  isCurrent: () => boolean,
  send: () => Promise<Answer>,
): Promise<Outcome<Answer> | null> {
  if (!isCurrent()) return null;
  const outcome = await send().then(
    (answer) => ({ answer }),
    (failure: unknown) => ({ failure }),
  );
  return isCurrent() ? outcome : null;
}

/** What keeps the address from being used, or nothing. */
async function findAddressObstacle(wish: {
  domain: WorkspaceDomainRecord;
  username: string;
  members: readonly WorkspaceMemberRecord[];
  ownId?: string;
  isCurrent: () => boolean;
  checkAvailability: CheckAvailability;
  fallback: string;
}): Promise<MemberFlowResult | undefined> {
  const { domain, username, members, ownId, isCurrent, checkAvailability, fallback } = wish;
  const address = buildMemberAddress(username, domain.title);
  if (isAddressTakenLocally(members, address, ownId)) return fail(EMAIL_TAKEN);
  const outcome = await ask(isCurrent, () => checkAvailability({ domainId: domain.id, username }));
  if (!outcome) return ABORTED;
  if ('failure' in outcome) return fail(resolveAvailabilityError(outcome.failure, username, fallback));
  return outcome.answer.success === false ? fail(EMAIL_TAKEN) : undefined;
}

/** Nothing where the device can't make one. */
function tryToCreate(createPassword: () => OneTimePassword): OneTimePassword | null {
  try {
    return createPassword();
  } catch (failure) {
    console.error('[Members] No one-time password could be made', failure);
    return null;
  }
}

const withoutEmpty = <Errors extends object>(errors: Errors): Errors =>
  Object.fromEntries(Object.entries(errors).filter(([, text]) => text !== undefined)) as Errors;

const isAnyWrong = (errors: object): boolean => Object.keys(errors).length > 0;

export async function submitCreateMember({
  input,
  members,
  isCurrent,
  checkAvailability,
  createMember,
  createPassword = createOneTimePassword,
}: Guarded<{
  input: { name: string; username: string; role: 'admin' | 'member'; domain: WorkspaceDomainRecord };
  members: readonly WorkspaceMemberRecord[];
  checkAvailability: CheckAvailability;
  /** `address` is the one that the wish makes. */
  createMember: (wish: MemberCreateBody, address: string) => Promise<{ userId: string; address: string }>;
  createPassword?: () => OneTimePassword;
}>): Promise<MemberFlowResult> {
  const { domain, role } = input;
  const username = normalizeMemberUsername(input.username);
  const errors = withoutEmpty({
    name: getMemberFullNameError(input.name),
    username: getMemberUsernameError(username),
  });
  if (isAnyWrong(errors)) return { kind: 'invalid', errors };

  const fallback = MEMBER_FORM_ERRORS.createFailed;
  const obstacle = await findAddressObstacle({
    ...{ domain, username, members, isCurrent, checkAvailability, fallback },
  });
  if (obstacle) return obstacle;

  const password = tryToCreate(createPassword);
  if (!password) return toast(fallback);
  const fullName = input.name.trim();
  const outcome = await ask(isCurrent, () =>
    createMember(
      { fullName, domainId: domain.id, username, role, password: password.hashed },
      buildMemberAddress(username, domain.title),
    ),
  );
  if (!outcome) return ABORTED;
  if ('failure' in outcome) return fail(resolveCreateMemberError(outcome.failure, username));
  const { userId, address } = outcome.answer;
  return { kind: 'created', memberId: userId, address, password: password.plaintext };
}

export async function submitMemberUpdate({
  member,
  values,
  canChangeRole,
  domain,
  members,
  isCurrent,
  checkAvailability,
  updateMember,
}: Guarded<{
  member: WorkspaceMemberRecord;
  values: MemberFormValues;
  canChangeRole: boolean;
  /** The member's own. */
  domain: WorkspaceDomainRecord | null;
  members: readonly WorkspaceMemberRecord[];
  checkAvailability: CheckAvailability;
  updateMember: UpdateMember;
}>): Promise<MemberFlowResult> {
  const { role, ...edit } = buildUpdateMemberPayload({ member, values });
  const body = { ...edit, ...(canChangeRole && role && { role }) };
  const { fullName, username, contactEmail } = body;
  const errors = withoutEmpty({
    name: fullName === undefined ? undefined : getMemberFullNameError(fullName),
    username: username === undefined ? undefined : getMemberUsernameError(username),
    contactEmail: getContactEmailError(contactEmail ?? ''),
  });
  if (isAnyWrong(errors)) return { kind: 'invalid', errors };
  if (!isAnyWrong(body)) return { kind: 'unchanged' };

  if (username !== undefined) {
    if (!domain) return toast(MEMBER_FORM_ERRORS.domainUnavailable);
    const obstacle = await findAddressObstacle({
      ...{ domain, username, members, isCurrent, checkAvailability },
      ownId: member.id,
      fallback: MEMBER_FORM_ERRORS.updateFailed,
    });
    if (obstacle) return obstacle;
  }
  const outcome = await ask(isCurrent, () => updateMember({ memberId: member.id, ...body }));
  if (!outcome) return ABORTED;
  if ('failure' in outcome) return fail(resolveUpdateMemberError(outcome.failure, username ?? ''));
  return { kind: 'saved', member: outcome.answer.result };
}

type MemberAction = Guarded<{ memberId: string; updateMember: UpdateMember }>;

export async function resetMemberPassword({
  memberId,
  isCurrent,
  updateMember,
  createPassword = createOneTimePassword,
}: MemberAction & { createPassword?: () => OneTimePassword }): Promise<MemberFlowResult> {
  if (!isCurrent()) return ABORTED;
  const password = tryToCreate(createPassword);
  if (!password) return toast(MEMBER_FORM_ERRORS.resetPasswordFailed);
  const outcome = await ask(isCurrent, () => updateMember({ memberId, password: password.hashed }));
  if (!outcome) return ABORTED;
  return 'failure' in outcome
    ? fail(resolveUpdateMemberError(outcome.failure, '', MEMBER_FORM_ERRORS.resetPasswordFailed))
    : { kind: 'reset', password: password.plaintext };
}

export async function unlockMemberSignIn({
  memberId,
  isCurrent,
  updateMember,
}: MemberAction): Promise<MemberFlowResult> {
  const outcome = await ask(isCurrent, () => updateMember({ memberId, unlockSignIn: true }));
  if (!outcome) return ABORTED;
  return 'failure' in outcome
    ? fail(resolveUpdateMemberError(outcome.failure, '', MEMBER_FORM_ERRORS.unlockSignInFailed))
    : { kind: 'unlocked' };
}

export async function sendMemberInviteLink({
  memberId,
  isCurrent,
  sendInvite,
  ...typed
}: Guarded<{
  memberId: string;
  contactEmail: string;
  sendInvite: (wish: { memberId: string; contactEmail: string }) => Promise<{ invitationSent: boolean }>;
}>): Promise<MemberFlowResult> {
  const contactEmail = normalizeRecoveryEmail(typed.contactEmail);
  const error = getContactEmailError(contactEmail, { required: true });
  if (error) return { kind: 'invalid', errors: { contactEmail: error } };
  const outcome = await ask(isCurrent, () => sendInvite({ memberId, contactEmail }));
  if (!outcome) return ABORTED;
  const { inviteNotSent } = ONE_TIME_PASSWORD_COPY;
  if ('failure' in outcome) return fail(resolveInviteError(outcome.failure, inviteNotSent));
  return outcome.answer.invitationSent ? { kind: 'sent' } : toast(inviteNotSent);
}
