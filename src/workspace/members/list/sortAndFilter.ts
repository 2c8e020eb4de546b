/*
 * Counts, filters and sorts the members of a workspace without changing the list that it is given.
 * Counting and filtering treat a member without a deleted flag as active, and so does sorting.
 * Sorting picks a comparison by key from a table and falls back on the name to settle ties; the
 * comparisons of texts share one collator, which is created on first use.
 */
import type { DomainRole } from '@/accounts/types';
import type { MemberActivityFilter, WorkspaceMemberRecord } from '../../types';

export interface MembersCounters {
  active: number;
  deleted: number;
  all: number;
}

export interface MembersSort {
  key: 'name' | 'storage' | 'email' | 'role';
  direction: 'asc' | 'desc';
}

type Members = readonly WorkspaceMemberRecord[];

export function getMembersCounters(members: Members | null | undefined): MembersCounters {
  const all = members?.length ?? 0;
  // Only deleted members are counted; the active ones are the rest, so the two add up to all.
  const deleted = members?.filter((member) => member.deleted).length ?? 0;
  return { active: all - deleted, deleted, all };
}

export function filterMembersByActivityStatus(
  members: Members,
  filter: MemberActivityFilter,
): WorkspaceMemberRecord[] {
  // For the deleted filter the left side is false, so a member passes when !member.deleted is
  // false too.
  return members.filter((member) => filter === 'all' || (filter === 'active') === !member.deleted);
}

/** Returns to active members if no deleted ones are left. */
export const resolveMembersActivityFilter = (
  filter: MemberActivityFilter,
  deletedCount: number,
): MemberActivityFilter => (filter === 'deleted' && deletedCount === 0 ? 'active' : filter);

const RANKS: Record<DomainRole, number> = { owner: 0, admin: 1, member: 2 };

type Compare = (a: WorkspaceMemberRecord, b: WorkspaceMemberRecord) => number;

const compareByName: Compare = (a, b) => compareTexts(a.fullName, b.fullName);

const COMPARE: Record<MembersSort['key'], Compare> = {
  name: compareByName,
  storage: (a, b) => (a.usedStorage || 0) - (b.usedStorage || 0),
  email: (a, b) => compareTexts(a.domainAddress, b.domainAddress),
  // Ascending puts owners first: owner against member is 0 - 2 = -2.
  role: (a, b) => RANKS[a.domainRole] - RANKS[b.domainRole],
};

/** Shared by all comparisons: `localeCompare` would make sorting thousands of names slow. */
let collator: Intl.Collator | undefined;

function compareTexts(a: string | null, b: string | null): number {
  // Null is replaced below because the collator would compare it as the word "null".
  collator ??= new Intl.Collator();
  return collator.compare(a ?? '', b ?? '');
}

/** Deleted members come last in either direction; equal ones are sorted by name. */
export function sortMembers(members: Members, { key, direction }: MembersSort): WorkspaceMemberRecord[] {
  const compare = COMPARE[key] ?? compareByName;
  // The sign turns only the chosen comparison: for 5 and 7, descending, -1 * (5 - 7) = 2 puts 7
  // first.
  const sign = direction === 'asc' ? 1 : -1;
  // Array sort works in place, so it gets a copy.
  return [...members].sort(
    (a, b) =>
      Number(a.deleted ?? false) - Number(b.deleted ?? false) || sign * compare(a, b) || compareByName(a, b),
  );
}
