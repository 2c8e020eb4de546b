/*
 * Holds the rules of the member forms as pure functions, without requests or state. A record
 * becomes form values, the values are checked field by field, and `buildUpdateMemberPayload`
 * compares them with the record again to find what to send. Checks return a text, or undefined if
 * the value is right. Usernames and addresses are compared in lower case throughout, so
 * normalising has to stay the same in the checks, the comparison and the address.
 */
import type { DomainRole } from '@/accounts/types';
import { isMemberInDomain, type WorkspaceAccess } from '@/accounts/workspaceRoles';
import {
  normalizeRecoveryEmail,
  RECOVERY_EMAIL_MAX_LENGTH,
  RECOVERY_EMAIL_REGEX,
} from '@/auth/recoveryEmail/recoveryEmailValidation';
import type { MemberUpdateBody, WorkspaceDomainRecord, WorkspaceMemberRecord } from '../../types';
import { MEMBER_FORM_ERRORS, MEMBER_FULL_NAME_MAX_LENGTH, MEMBER_USERNAME_ERRORS } from './formTexts';

/** As typed. */
export interface MemberFormValues {
  name: string;
  /** The part before the at sign. */
  username: string;
  contactEmail: string;
  role: DomainRole;
}

type Domain = WorkspaceDomainRecord | null | undefined;
type Domains = readonly WorkspaceDomainRecord[];

/**
 * Applying it twice changes nothing, so callers may pass typed or already normalised text.
 */
export const normalizeMemberUsername = (username: string): string => username.trim().toLowerCase();

/** The length is checked by the service only. */
export function getMemberUsernameError(username: string): string | undefined {
  const name = normalizeMemberUsername(username);
  if (name === '') return MEMBER_USERNAME_ERRORS.required;
  // Tested after lowercasing, so capitals are accepted, while "ä" and "_" are not.
  if (/[^a-z0-9.]/.test(name)) return MEMBER_USERNAME_ERRORS.invalidChars;
  if (!/[a-z]/.test(name)) return MEMBER_USERNAME_ERRORS.mustContainLetter;
  if (name.includes('..')) return MEMBER_USERNAME_ERRORS.consecutiveDots;
  // A lone "." doesn't get this far, because it has no letter.
  return /^\.|\.$/.test(name) ? MEMBER_USERNAME_ERRORS.edgeDots : undefined;
}

/** The service doesn't say what is wrong with the name. */
export const getServerInvalidUsernameMessage = (username: string): string =>
  username.includes('..') ? MEMBER_USERNAME_ERRORS.consecutiveDots : MEMBER_USERNAME_ERRORS.invalidChars;

/**
 * Measures the trimmed name, as the payload is trimmed too: spaces at the ends neither fill an
 * empty name nor use up the limit.
 */
export function getMemberFullNameError(fullName: string): string | undefined {
  const { length } = fullName.trim();
  if (length === 0) return MEMBER_FORM_ERRORS.nameRequired;
  return length > MEMBER_FULL_NAME_MAX_LENGTH ? MEMBER_FORM_ERRORS.nameTooLong : undefined;
}

export function getContactEmailError(text: string, { required = false } = {}): string | undefined {
  const address = normalizeRecoveryEmail(text);
  // Empty is right unless required, since a member may have no contact address.
  if (address === '' && !required) return undefined;
  const isRight = address.length <= RECOVERY_EMAIL_MAX_LENGTH && RECOVERY_EMAIL_REGEX.test(address);
  return isRight ? undefined : MEMBER_FORM_ERRORS.contactEmailInvalid;
}

/**
 * Gives '' for a missing domain or an empty title, so that no lone at sign appears.
 */
export const getDomainEmailSuffix = (domain: Domain): string => (domain?.title ? `@${domain.title}` : '');

export function getAddressDomainSuffix(address: string): string {
  const at = address.lastIndexOf('@');
  return at < 0 ? '' : address.slice(at).toLowerCase();
}

/**
 * The counterpart of `getAddressDomainSuffix`: text without an at sign counts as a username as a
 * whole.
 */
export function getMemberUsername(address: string): string {
  const at = address.lastIndexOf('@');
  return (at < 0 ? address : address.slice(0, at)).toLowerCase();
}

export const buildMemberAddress = (username: string, domainTitle: string): string =>
  `${normalizeMemberUsername(username)}@${domainTitle.toLowerCase()}`;

/** Searches deleted members too: their addresses stay taken. */
export const isAddressTakenLocally = (
  members: readonly Pick<WorkspaceMemberRecord, 'id' | 'domainAddress'>[],
  address: string,
  skippedId?: string,
): boolean =>
  members.some(
    ({ id, domainAddress }) => id !== skippedId && domainAddress.toLowerCase() === address.toLowerCase(),
  );

/**
 * Prefers "member" wherever it stands in the list, then the first role; an empty list gives
 * undefined.
 */
export const getDefaultCreateRole = <Role extends DomainRole>(roles: readonly Role[]): Role | undefined =>
  roles.find((role) => role === 'member') ?? roles[0];

/** The domains in which the administrator may create a member, and the preselected one. */
export function resolveCreateMemberDomains(wish: {
  actorRole: WorkspaceAccess['role'];
  actorDomain: WorkspaceDomainRecord | null;
  domains: Domains;
  requestedDomainId?: string;
}): { options: Domains; initialDomainId: string | null } {
  const { actorRole, actorDomain, domains, requestedDomainId } = wish;
  if (actorRole === 'owner') {
    // The preselection falls from the requested domain to the owner's own, then to the first in
    // the list, and to null if there is none. An outdated requested id therefore does no harm.
    const requested = domains.find(({ id }) => id === requestedDomainId);
    return { options: domains, initialDomainId: (requested ?? actorDomain ?? domains[0])?.id ?? null };
  }
  // An administrator is bound to their own domain, and the requested one is ignored. Without a
  // domain there are no options.
  const isAdmin = actorRole === 'admin' && actorDomain !== null;
  return { options: isAdmin ? [actorDomain] : [], initialDomainId: isAdmin ? actorDomain.id : null };
}

/**
 * The first domain that matches the address wins. The result is null only if none matches and the
 * administrator has no domain either.
 */
export const resolveMemberDomain = ({
  member,
  domains,
  actorDomain,
}: {
  member: Pick<WorkspaceMemberRecord, 'domainAddress'>;
  domains: Domains;
  actorDomain: WorkspaceDomainRecord | null;
}): WorkspaceDomainRecord | null =>
  domains.find(({ title }) => isMemberInDomain(member.domainAddress, title)) ?? actorDomain;

/**
 * Missing names and contacts become '', so the fields hold text from the start.
 */
export const getMemberFormValues = (member: WorkspaceMemberRecord): MemberFormValues => ({
  name: member.fullName ?? '',
  username: getMemberUsername(member.domainAddress),
  contactEmail: member.contactAddress ?? '',
  role: member.domainRole,
});

type MemberEdit = Extract<MemberUpdateBody, { username?: string }>;

/** Only the changed fields. A contact address can be replaced but not removed. */
export function buildUpdateMemberPayload({
  member,
  values,
}: {
  member: WorkspaceMemberRecord;
  values: MemberFormValues;
}): MemberEdit {
  const fullName = values.name.trim();
  const username = normalizeMemberUsername(values.username);
  const contactEmail = values.contactEmail.trim();
  // Undefined if the member has no contact address, so that a first one counts as a change.
  const knownContact = member.contactAddress?.trim().toLowerCase();
  const { role } = values;
  // A false or empty condition spreads to nothing, which leaves the key out instead of sending
  // undefined. The name is compared trimmed: "Mia Lund " in the record and "Mia Lund" in the form
  // are equal. Ownership is never sent as a role.
  return {
    ...(fullName !== (member.fullName ?? '').trim() && { fullName }),
    ...(username !== getMemberUsername(member.domainAddress) && { username }),
    ...(contactEmail && contactEmail.toLowerCase() !== knownContact && { contactEmail }),
    ...(role !== member.domainRole && role !== 'owner' && { role }),
  };
}

/** Applies a new record to a form in use: fields that the user has changed stay, the others follow the record. */
export function rebaseMemberForm(
  values: MemberFormValues,
  before: MemberFormValues,
  now: MemberFormValues,
): MemberFormValues {
  // Compares against `before`, the values the form last took from the record. A field typed back
  // to its old value counts as unchanged and follows the record again.
  const names = Object.keys(now) as (keyof MemberFormValues)[];
  return Object.fromEntries(
    names.map((name) => [name, values[name] === before[name] ? now[name] : values[name]]),
  ) as unknown as MemberFormValues;
}
