/*
 * Takes a member form or a single action from raw input to one result that a screen can show.
 * Creating and editing first collect errors per field, then look for the address among the loaded
 * members, then ask the service, and only after that send the change. Resetting a password,
 * unlocking sign-in and inviting skip the address steps. The requests come in as parameters, and
 * the changes end in `conclude`, which turns the answer or the service's error into the screen's
 * terms.
 */
import { type ChangeEnd, type KnownEnd, readEnd } from '@/api/changes';
import type { ApiError } from '@/api/types';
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
import { createOneTimePassword, type OneTimePassword } from '../password/oneTimePassword';
import {
  EMAIL_TAKEN,
  type MemberFlowError,
  resolveAvailabilityError,
  resolveCreateMemberError,
  resolveInviteError,
  resolveUpdateMemberError,
} from './memberFailures';

/**
 * What happens after a member's form is sent, from checking the values to one result for the screen. Flows never throw.
 * After every wait they check whether the same account is still active, and end if not.
 */

/** "left" also if the form holds nothing that has to be sent. */
export type MemberFlowResult<Answer = unknown> = ChangeEnd<Answer, MemberFlowError>;

/** Rejects with the service's error. */
type CheckAvailability = (wish: { domainId: string; username: string }) => Promise<{ success?: boolean }>;
/**
 * The record in `result` is what editing and unlocking hand on to the screen; a password reset
 * ignores it.
 */
type UpdateMember = (
  member: WorkspaceMemberRecord,
  wish: MemberUpdateBody,
) => Promise<ChangeEnd<{ result: WorkspaceMemberRecord }>>;
/**
 * `isCurrent` is a function and not a flag because it is asked again after waits, when its answer
 * may have changed.
 */
type Guarded<Wish> = Wish & { isCurrent: () => boolean };

const LEFT = { kind: 'left' } as const;
const fail = (error: MemberFlowError) => ({ kind: 'failed', error }) as const;
const toast = (message: string) => fail({ kind: 'toast', message });

/** Translates the end of a change for the screen, also if it is known only later. */
async function conclude<Answer, Shown>(
  isCurrent: () => boolean,
  change: () => Promise<ChangeEnd<Answer>>,
  read: { done: (answer: Answer) => Shown; failed: (error: ApiError) => MemberFlowError },
): Promise<MemberFlowResult<Shown>> {
  // The change comes in as a callback, so nothing is sent if the account is already gone at this
  // point.
  if (!isCurrent()) return LEFT;
  // `isCurrent` is asked again inside the reader, so an end is judged by the account that is
  // active when the end is read, not when the change was sent.
  return readEnd(await change(), (end): KnownEnd<Shown, MemberFlowError> => {
    if (!isCurrent()) return LEFT;
    if (end.kind === 'done') return { kind: 'done', answer: read.done(end.answer as Answer) };
    // Only a failure is translated. Another kind of end has no error to read and goes through
    // unchanged.
    return end.kind === 'failed' ? fail(read.failed(end.error)) : end;
  });
}

/** Says why the address can't be used, or undefined. */
async function findAddressObstacle(wish: {
  domain: WorkspaceDomainRecord;
  username: string;
  members: readonly WorkspaceMemberRecord[];
  /**
   * Set when editing, so that the member's own record doesn't count as a clash. Without it the
   * whole list is searched.
   */
  ownId?: string;
  isCurrent: () => boolean;
  checkAvailability: CheckAvailability;
  fallback: string;
}): Promise<ReturnType<typeof fail> | typeof LEFT | undefined> {
  const { domain, username, members, ownId, isCurrent, checkAvailability, fallback } = wish;
  const address = buildMemberAddress(username, domain.title);
  // The local search comes first, so a clash that is already known costs no request.
  if (isAddressTakenLocally(members, address, ownId)) return fail(EMAIL_TAKEN);
  if (!isCurrent()) return LEFT;
  // The second handler turns a rejection into an ordinary value, which keeps the flow from
  // throwing. Only an explicit `success: false` means taken; an answer without `success` lets the
  // flow go on.
  const obstacle = await checkAvailability({ domainId: domain.id, username }).then(
    ({ success }) => (success === false ? EMAIL_TAKEN : undefined),
    (failure: unknown) => resolveAvailabilityError(failure, username, fallback),
  );
  if (!isCurrent()) return LEFT;
  // Undefined passes through as it is, and the callers take it as leave to continue.
  return obstacle && fail(obstacle);
}

/** Null if the device can't make one, for lack of random numbers. */
function tryToCreate(createPassword: () => OneTimePassword): OneTimePassword | null {
  try {
    return createPassword();
  } catch (failure) {
    console.error('[Members] Failed to make a one-time password:', failure);
    return null;
  }
}

/**
 * The checks give undefined for a correct value, but the key would still be there. `{ name:
 * undefined, username: 'x' }` becomes `{ username: 'x' }`, which `isAnyWrong` needs because it
 * counts keys.
 */
const withoutEmpty = <Errors extends object>(errors: Errors): Errors =>
  Object.fromEntries(Object.entries(errors).filter(([, text]) => text !== undefined)) as Errors;

/**
 * Counts keys without looking at their values. The update flow also uses it on the body, where a
 * key means that there is something to send.
 */
const isAnyWrong = (errors: object): boolean => Object.keys(errors).length > 0;

interface NewMember {
  memberId: string;
  address: string;
  /** The one-time password. */
  password: string;
}

/**
 * Creates a member and answers the one-time password in plain text, which the screen can't get
 * from the service: the request holds only the hashed form.
 */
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
  /** `address` is the new member's full address. */
  createMember: (wish: MemberCreateBody, address: string) => Promise<ChangeEnd<{ userId: string }>>;
  createPassword?: () => OneTimePassword;
}>): Promise<MemberFlowResult<NewMember>> {
  const { domain, role } = input;
  // Normalised once, so the check, the request and the address agree: " Ann.Lee " is "ann.lee" in
  // all three.
  const username = normalizeMemberUsername(input.username);
  const errors = withoutEmpty({
    name: getMemberFullNameError(input.name),
    username: getMemberUsernameError(username),
  });
  if (isAnyWrong(errors)) return fail({ kind: 'invalid', errors });

  const fallback = MEMBER_FORM_ERRORS.createFailed;
  const obstacle = await findAddressObstacle({
    domain,
    username,
    members,
    isCurrent,
    checkAvailability,
    fallback,
  });
  // `LEFT` is an object and so truthy too; a changed account ends the flow here just as a taken
  // address does.
  if (obstacle) return obstacle;

  // Made only once the address has passed, so a refused form costs no password.
  const password = tryToCreate(createPassword);
  if (!password) return toast(fallback);
  const fullName = input.name.trim();
  const address = buildMemberAddress(username, domain.title);
  const wish = { fullName, domainId: domain.id, username, role, password: password.hashed };
  return conclude(isCurrent, () => createMember(wish, address), {
    done: ({ userId }) => ({ memberId: userId, address, password: password.plaintext }),
    failed: (error) => resolveCreateMemberError(error, username),
  });
}

/**
 * Sends only what differs from the member's record. The values are compared first, because both
 * the checks and the availability request depend on which fields changed.
 */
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
  /** The member's domain. */
  domain: WorkspaceDomainRecord | null;
  members: readonly WorkspaceMemberRecord[];
  checkAvailability: CheckAvailability;
  updateMember: UpdateMember;
}>): Promise<MemberFlowResult<WorkspaceMemberRecord>> {
  const { role, ...edit } = buildUpdateMemberPayload({ member, values });
  // A role that the administrator may not change is dropped silently, while the other edits are
  // still sent. Spreading false or undefined adds no key.
  const body = { ...edit, ...(canChangeRole && role && { role }) };
  const { fullName, username, contactEmail } = body;
  // An undefined field is unchanged and isn't checked, so an old name that breaks the present
  // rules doesn't block a new contact address. A cleared name arrives as '' and does fail.
  const errors = withoutEmpty({
    name: fullName === undefined ? undefined : getMemberFullNameError(fullName),
    username: username === undefined ? undefined : getMemberUsernameError(username),
    contactEmail: getContactEmailError(contactEmail ?? ''),
  });
  if (isAnyWrong(errors)) return fail({ kind: 'invalid', errors });
  // With no key in the body there is nothing to save, so the flow ends without a request.
  if (!isAnyWrong(body)) return LEFT;

  // The domain matters only for a new username; other fields can be saved while it is null.
  if (username !== undefined) {
    if (!domain) return toast(MEMBER_FORM_ERRORS.domainUnavailable);
    const obstacle = await findAddressObstacle({
      domain,
      username,
      members,
      isCurrent,
      checkAvailability,
      ownId: member.id,
      fallback: MEMBER_FORM_ERRORS.updateFailed,
    });
    if (obstacle) return obstacle;
  }
  return conclude(isCurrent, () => updateMember(member, body), {
    done: ({ result }) => result,
    failed: (error) => resolveUpdateMemberError(error, username ?? ''),
  });
}

type MemberAction = Guarded<{ member: WorkspaceMemberRecord; updateMember: UpdateMember }>;

/** Answers the new one-time password. */
export async function resetMemberPassword({
  member,
  isCurrent,
  updateMember,
  createPassword = createOneTimePassword,
}: MemberAction & { createPassword?: () => OneTimePassword }): Promise<MemberFlowResult<string>> {
  const failure = MEMBER_FORM_ERRORS.resetPasswordFailed;
  const password = tryToCreate(createPassword);
  if (!password) return toast(failure);
  return conclude(isCurrent, () => updateMember(member, { password: password.hashed }), {
    // The answer's record isn't needed: the plain text was kept here and is released only once the
    // change is done.
    done: () => password.plaintext,
    failed: (error) => resolveUpdateMemberError(error, '', failure),
  });
}

/**
 * Needs no form values, so it consists of the guarded request alone.
 */
export const unlockMemberSignIn = ({
  member,
  isCurrent,
  updateMember,
}: MemberAction): Promise<MemberFlowResult> =>
  conclude(isCurrent, () => updateMember(member, { unlockSignIn: true }), {
    done: ({ result }) => result,
    failed: (error) => resolveUpdateMemberError(error, '', MEMBER_FORM_ERRORS.unlockSignInFailed),
  });

/** Answers the address to which the invitation was sent. */
export async function sendMemberInviteLink({
  memberId,
  knownEmail,
  isCurrent,
  sendInvite,
  ...typed
}: Guarded<{
  memberId: string;
  contactEmail: string;
  /** The member's present contact address. */
  knownEmail: string;
  sendInvite: (memberId: string, contactEmail: string, knownEmail: string) => Promise<ChangeEnd>;
}>): Promise<MemberFlowResult<string>> {
  const contactEmail = normalizeRecoveryEmail(typed.contactEmail);
  // Unlike in the edit form, an empty address is an error here, since the invitation needs a
  // recipient.
  const error = getContactEmailError(contactEmail, { required: true });
  if (error) return fail({ kind: 'invalid', errors: { contactEmail: error } });
  return conclude(isCurrent, () => sendInvite(memberId, contactEmail, knownEmail), {
    done: () => contactEmail,
    failed: (failure) => resolveInviteError(failure, ONE_TIME_PASSWORD_COPY.inviteNotSent),
  });
}
