import type { DomainRole } from '@/accounts/types';

/** A role's name in lists and forms. */
export const MEMBER_ROLE_LABELS: Record<DomainRole, string> = {
  owner: 'Owner',
  admin: 'Admin',
  member: 'Member',
};

/** The badge beside a name; plain members have none. */
export const ROLE_BADGE_LABELS = { owner: 'SuperAdmin', admin: 'Admin' } as const;

export function getRoleBadgeLabel(role?: string | null): string | undefined {
  return role === 'owner' || role === 'admin' ? ROLE_BADGE_LABELS[role] : undefined;
}
