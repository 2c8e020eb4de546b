/*
 * Decides from roles, domains and a profile what somebody may see and do in an organisation's
 * workspace. The functions are pure: they keep no state and answer from their arguments alone, and
 * an unknown role is given no rights. Access is resolved first from the profile, its role selects
 * the sections, and the member rules combine the actor's role with the target's role, domain and
 * deletion mark. The last functions work out the domain in which an actor lists members or creates
 * addresses.
 */
import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';
import type { DomainRole } from './types';

/** The fields of an organisation's member that the rules need. */
export interface RuledMember {
  domainRole: DomainRole;
  domainAddress: string;
  /**
   * A missing value counts as not deleted.
   */
  deleted?: boolean;
}

/** The fields of an organisation's domain that the rules need. */
interface RuledDomain {
  id: string;
  /**
   * The domain's name itself, such as 'acme.example', without "@".
   */
  title: string;
}

type Role = DomainRole | null | undefined;

export const WORKSPACE_SECTION = {
  DASHBOARD: 'dashboard',
  DOMAIN: 'domain',
  USERS: 'users',
  BILLING: 'billing',
  SECURITY: 'security',
} as const;

export type WorkspaceSection = (typeof WORKSPACE_SECTION)[keyof typeof WORKSPACE_SECTION];

/**
 * Frozen because callers receive this very array, and a change by one of them would alter the
 * rights of all.
 */
export const OWNER_WORKSPACE_SECTIONS: readonly WorkspaceSection[] = Object.freeze([
  'dashboard',
  'domain',
  'users',
  'billing',
  'security',
] as const);

/**
 * Billing and security are left to the owner.
 */
export const ADMIN_WORKSPACE_SECTIONS: readonly WorkspaceSection[] = Object.freeze([
  'dashboard',
  'domain',
  'users',
] as const);

/**
 * One shared empty list, so that repeated calls return the same object.
 */
export const NO_WORKSPACE_SECTIONS: readonly WorkspaceSection[] = Object.freeze([]);

export interface WorkspaceAccess {
  /**
   * Null also for plain members, who have no workspace role.
   */
  role: 'owner' | 'admin' | null;
  canAccess: boolean;
  /** The active account's profile is still loading. */
  isProfilePending: boolean;
}

/**
 * The first three apply to a member who is not deleted, the last two to a deleted one, so the two
 * groups are never granted together.
 */
export interface MemberRowActions {
  canEdit: boolean;
  canToggleAdmin: boolean;
  canDelete: boolean;
  canRestore: boolean;
  canDeleteForever: boolean;
}

export function isWorkspaceAdminRole(role: Role): role is 'owner' | 'admin' {
  return role === 'owner' || role === 'admin';
}

/**
 * The flag must be the boolean true; a text 'true' gives no access.
 */
export function canAccessWorkspaceSettings(isEnterprise: unknown, role: Role): boolean {
  return isEnterprise === true && isWorkspaceAdminRole(role);
}

interface WorkspaceAccessInput {
  activeUserId?: string | null;
  profileUserId?: string | null;
  isEnterprise?: unknown;
  domainRole?: Role;
}

/** Uses the profile only if it belongs to the active account, so that a switch never carries rights over. */
export function resolveWorkspaceAccess(input: WorkspaceAccessInput): WorkspaceAccess {
  const { activeUserId, profileUserId, isEnterprise, domainRole } = input;
  // Without an active id the profile is accepted as it is. With active id 'b' and profile id 'a'
  // the profile is left over from another account, so the answer is pending and without rights.
  if (!profileUserId || (activeUserId && activeUserId !== profileUserId)) {
    return { role: null, canAccess: false, isProfilePending: true };
  }
  // A plain member becomes null here, and so does an owner or admin whose flag is not exactly
  // true.
  const role = isEnterprise === true && isWorkspaceAdminRole(domainRole) ? domainRole : null;
  return { role, canAccess: role !== null, isProfilePending: false };
}

export function getWorkspaceSections(role: Role): readonly WorkspaceSection[] {
  if (role === 'owner') return OWNER_WORKSPACE_SECTIONS;
  return role === 'admin' ? ADMIN_WORKSPACE_SECTIONS : NO_WORKSPACE_SECTIONS;
}

/**
 * An unknown role has an empty list, so the answer is false for it.
 */
export function canOpenWorkspaceSection(role: Role, section: WorkspaceSection): boolean {
  return getWorkspaceSections(role).includes(section);
}

export function canManageWorkspaceBilling(role: Role): boolean {
  return role === 'owner';
}

export function canCreateMember(role: Role): boolean {
  return isWorkspaceAdminRole(role);
}

/**
 * Only roles below the actor's own are offered, so an admin cannot create another admin.
 */
export function getCreatableMemberRoles(role: Role): ('admin' | 'member')[] {
  if (role === 'owner') return ['admin', 'member'];
  return role === 'admin' ? ['member'] : [];
}

/**
 * Looks at roles only; canManageMember also compares the domain for an admin.
 */
export function canEditMember(actorRole: Role, targetRole: Role): boolean {
  return actorRole === 'owner' || (actorRole === 'admin' && targetRole === 'member');
}

/**
 * An owner's role stays fixed, even for another owner.
 */
export function canChangeMemberRole(actorRole: Role, targetRole: Role): boolean {
  return actorRole === 'owner' && targetRole !== 'owner';
}

export function isMemberInDomain(
  address: string | null | undefined,
  domain: string | null | undefined,
): boolean {
  // The "@" belongs to the comparison: without it, 'x@evil-acme.example' would pass for
  // 'acme.example'. A missing domain or address gives false.
  return !!domain && !!address?.toLowerCase().endsWith(`@${domain.toLowerCase()}`);
}

/** An administrator manages the plain members of their own domain. The owner manages everybody. */
export function canManageMember(
  actorRole: Role,
  member: RuledMember,
  actorDomain: string | null | undefined,
): boolean {
  // Answered before the domain is looked at, so an owner also manages members with an empty
  // address.
  if (actorRole === 'owner') return true;
  if (actorRole !== 'admin' || member.domainRole !== 'member') return false;
  return isMemberInDomain(member.domainAddress, actorDomain);
}

export function isMemberDeletable(member: RuledMember): boolean {
  return member.domainRole !== 'owner';
}

export function getMemberRowActions(
  actorRole: Role,
  member: RuledMember,
  actorDomain: string | null | undefined,
): MemberRowActions {
  // Changing a role is checked separately because it needs an owner, while an admin may manage
  // plain members. For an admin and a live member of the same domain this leaves editing and
  // deleting.
  const canManage = canManageMember(actorRole, member, actorDomain);
  const isDeleted = member.deleted === true;
  return {
    canEdit: canManage && !isDeleted,
    canToggleAdmin: canChangeMemberRole(actorRole, member.domainRole) && !isDeleted,
    canDelete: canManage && !isDeleted && isMemberDeletable(member),
    canRestore: canManage && isDeleted,
    canDeleteForever: canManage && isDeleted,
  };
}

export function hasAnyMemberRowAction(actions: MemberRowActions): boolean {
  return Object.values(actions).includes(true);
}

/** The service lists the primary domain first. */
export function getPrimaryDomain<Domain extends RuledDomain>(
  domains: readonly Domain[] | null | undefined,
): Domain | null {
  // An empty or missing list gives null.
  return domains?.[0] ?? null;
}

export function getActorDomain<Domain extends RuledDomain>(input: {
  actorRole: Role;
  actorDomainId: string | null | undefined;
  domains: readonly Domain[] | null | undefined;
  primaryDomain: Domain | null;
}): Domain | null {
  const { actorRole, actorDomainId, domains, primaryDomain } = input;
  // The owner's own domain id is not consulted.
  if (actorRole === 'owner') return primaryDomain;
  // An admin without an id gets null instead of the primary domain, and so does one whose id is
  // not in the list.
  if (actorRole !== 'admin' || !actorDomainId) return null;
  return domains?.find((domain) => domain.id === actorDomainId) ?? null;
}

/** The part after the last "@", in lower case, or ''. */
function getDomainSuffix(address: string): string {
  const at = address.lastIndexOf('@');
  return at < 0 ? '' : address.slice(at).toLowerCase();
}

/** The domain whose members the user lists and creates. */
export function getActorMemberDomain(
  actorRole: Role,
  actorAddress: string | null | undefined,
  actorDomain: RuledDomain | null | undefined,
): string | null {
  // For an admin the own address goes first, and the given domain is used only if that address has
  // no "@". Other roles go straight to the given domain.
  const suffix = actorRole === 'admin' ? getDomainSuffix(actorAddress ?? '') : '';
  return suffix ? suffix.slice(1) : (actorDomain?.title ?? null);
}

export const DEFAULT_ALIAS_DOMAIN_SUFFIX = `@${APP_PRODUCTION_HOSTNAME}`;

/** The suffix that an address form shows behind the local part. */
export function getAliasDomainSuffix(account: { address?: string; isEnterprise?: boolean }): string {
  // The default also covers an organisation's account whose address is not known yet.
  if (!account.isEnterprise || !account.address) return DEFAULT_ALIAS_DOMAIN_SUFFIX;
  return getDomainSuffix(account.address);
}
