/*
 * Turns the member records and the user's wishes for domain, filter and order into what the list
 * shows, and defines the choices in the toolbar's two menus. buildMembersListView runs the steps
 * in sequence; around it stand presets, labels and small lookups. The chosen filter and order are
 * kept by the callers.
 */
import { isMemberInDomain } from '@/accounts/workspaceRoles';
import type { MemberActivityFilter, WorkspaceMemberRecord } from '../../types';
import {
  filterMembersByActivityStatus,
  getMembersCounters,
  type MembersCounters,
  type MembersSort,
  resolveMembersActivityFilter,
  sortMembers,
} from './sortAndFilter';

export interface MembersSortPreset {
  /**
   * Must be unique, because it is the id of the menu item and the lookup takes the first match.
   */
  id: string;
  label: string;
  chipLabel: string;
  sort: MembersSort;
}

/**
 * Kept apart from the array because it is also the default and the fallback.
 */
const BY_NAME: MembersSortPreset = {
  id: 'name-asc',
  label: 'Alphabetical by user',
  chipLabel: 'Name',
  sort: { key: 'name', direction: 'asc' },
};

/**
 * Listed in the order of the menu. The freeze covers the array, not the presets in it.
 */
export const MEMBERS_SORT_PRESETS: readonly MembersSortPreset[] = Object.freeze([
  BY_NAME,
  {
    id: 'storage-desc',
    label: 'By used storage',
    chipLabel: 'Storage',
    sort: { key: 'storage', direction: 'desc' },
  },
  {
    id: 'email-asc',
    label: 'Alphabetical by email',
    chipLabel: 'Email',
    sort: { key: 'email', direction: 'asc' },
  },
  { id: 'role-asc', label: 'By role', chipLabel: 'Role', sort: { key: 'role', direction: 'asc' } },
]);

export const DEFAULT_MEMBERS_SORT = BY_NAME.sort;
/** The menu for the order is hidden for fewer members. */
export const MEMBERS_SORT_MIN_COUNT = 2;

/**
 * Sets the order in the menu and also decides which ids isMemberActivityFilter accepts, so a
 * filter left out here can't be chosen.
 */
export const MEMBERS_FILTER_ORDER: readonly MemberActivityFilter[] = Object.freeze([
  'active',
  'deleted',
  'all',
]);

export const MEMBERS_FILTER_LABELS = {
  active: 'Active users',
  deleted: 'Deleted users',
  all: 'All users',
} as const;

export const MEMBERS_FILTER_CHIP_LABELS = { active: 'Active', deleted: 'Deleted', all: 'All' } as const;

/**
 * Compares key and direction, not identity, so an equal copy of a sort finds its preset. Storage
 * with 'asc' has no preset and gives the one by name.
 */
export const findMembersSortPreset = ({ key, direction }: MembersSort): MembersSortPreset =>
  MEMBERS_SORT_PRESETS.find(({ sort }) => sort.key === key && sort.direction === direction) ?? BY_NAME;

export const getMembersSortPresetById = (id: string): MembersSortPreset | undefined =>
  MEMBERS_SORT_PRESETS.find((preset) => preset.id === id);

export const isMembersSortVisible = ({ all }: MembersCounters): boolean => all >= MEMBERS_SORT_MIN_COUNT;

/**
 * With no deleted members, there is nothing for the filter to separate.
 */
export const isMembersFilterVisible = ({ deleted }: MembersCounters): boolean => deleted > 0;

export const isMemberActivityFilter = (value: string): value is MemberActivityFilter =>
  (MEMBERS_FILTER_ORDER as readonly string[]).includes(value);

export const formatMembersFilterLabel = (filter: MemberActivityFilter, counters: MembersCounters): string =>
  `${MEMBERS_FILTER_CHIP_LABELS[filter]} (${counters[filter]})`;

type Members = readonly WorkspaceMemberRecord[];

/**
 * Without a domain title the same array comes back, not a copy.
 */
export const filterMembersByDomain = (members: Members, domainTitle?: string | null): Members =>
  domainTitle ? members.filter((member) => isMemberInDomain(member.domainAddress, domainTitle)) : members;

export interface MembersListView {
  members: WorkspaceMemberRecord[];
  /** Counted within the chosen domain, before the filter. */
  counters: MembersCounters;
  /** The filter in use, which may differ from the wanted one. */
  filter: MemberActivityFilter;
}

/**
 * The order of steps matters: the counts are taken within the domain but before filtering,
 * otherwise the menu would show 0 for the groups just filtered out.
 */
export function buildMembersListView(wish: {
  members: Members;
  filter: MemberActivityFilter;
  sort: MembersSort;
  domainTitle?: string | null;
}): MembersListView {
  const inDomain = filterMembersByDomain(wish.members, wish.domainTitle);
  const counters = getMembersCounters(inDomain);
  // Needs the count of deleted members from the step above: if 'deleted' is wanted and the domain
  // has 0, the list shows 'active' instead of nothing. The filter is returned so that the toolbar
  // shows the one in use.
  const filter = resolveMembersActivityFilter(wish.filter, counters.deleted);
  const members = sortMembers(filterMembersByActivityStatus(inDomain, filter), wish.sort);
  return { members, counters, filter };
}
