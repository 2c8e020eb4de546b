/*
 * Checks the order, the counts and the filters of a list of members, and how used storage is
 * worded and rated. Six members serve the tests of sorting and counting, while each storage case
 * brings its own numbers. The id of a member is the name, so an expected order can be written as a
 * line of names.
 */
import { expect, test } from 'vitest';
import { formatMemberStorage, getMemberStorageUsage } from '../../organization/storage';
import type { WorkspaceMemberRecord } from '../../types';
import {
  filterMembersByActivityStatus,
  getMembersCounters,
  type MembersSort,
  resolveMembersActivityFilter,
  sortMembers,
} from './sortAndFilter';

const member = (fullName: string, more: Partial<WorkspaceMemberRecord>): WorkspaceMemberRecord => ({
  id: fullName,
  fullName,
  domainAddress: `${fullName.toLowerCase()}@acme.example`,
  domainRole: 'member',
  ...more,
});

/**
 * Zoe and Olivia tie on storage, Adam and Bea have none, and Olivia's address starts with another
 * letter than her name, so that each sort key has something to tell apart.
 */
const MEMBERS = [
  member('Zoe', { usedStorage: 5 }),
  member('Olivia', { domainRole: 'owner', usedStorage: 5, domainAddress: 'z@acme.example' }),
  member('Émile', { deleted: true, usedStorage: 9 }),
  member('Adam', { domainRole: 'admin' }),
  member('Bea', { deleted: true }),
  member('Eric', { usedStorage: 7 }),
];

// By storage, descending, Eric comes first with 7; Olivia and Zoe both have 5 and stay in
// ascending order of names. Émile has 9 but is deleted, so he follows Adam.
test.each<[MembersSort['key'], MembersSort['direction'], string]>([
  ['name', 'asc', 'Adam Eric Olivia Zoe Bea Émile'],
  ['name', 'desc', 'Zoe Olivia Eric Adam Émile Bea'],
  ['storage', 'desc', 'Eric Olivia Zoe Adam Émile Bea'],
  ['email', 'asc', 'Adam Eric Olivia Zoe Bea Émile'],
  ['role', 'asc', 'Olivia Adam Eric Zoe Bea Émile'],
])('members are sorted by %s, %s', (key, direction, names) => {
  expect(sortMembers(MEMBERS, { key, direction }).map(({ id }) => id)).toEqual(names.split(' '));
});

test('members are counted and filtered by whether they were deleted', () => {
  expect(getMembersCounters(MEMBERS)).toEqual({ active: 4, deleted: 2, all: 6 });
  expect(getMembersCounters(null)).toEqual({ active: 0, deleted: 0, all: 0 });
  const count = (filter: 'active' | 'deleted' | 'all') =>
    filterMembersByActivityStatus(MEMBERS, filter).length;
  expect([count('active'), count('deleted'), count('all')]).toEqual([4, 2, 6]);
  expect(resolveMembersActivityFilter('deleted', 0)).toBe('active');
  expect(resolveMembersActivityFilter('deleted', 1)).toBe('deleted');
});

const GB = 2 ** 30;

// 4.5 of 5 GB is 90 percent and already a warning. A limit of 0 or null drops out of the text, and
// negative use is shown as 0.
test.each([
  [4.5 * GB, 5, false, '4.5 / 5 GB', 'warning'],
  [6 * GB, 5, false, '6 / 5 GB', 'full'],
  [6 * GB, 5, true, '6 / 5 GB', 'normal'],
  [GB / 2, 0, false, '0.5 GB', 'normal'],
  [undefined, 5, false, '0 / 5 GB', 'normal'],
  [-5, null, false, '0 GB', 'normal'],
])('%s bytes of %s GB (deleted: %s) are shown as "%s", %s', (usedBytes, limitGb, isDeleted, text, state) => {
  expect(formatMemberStorage(usedBytes, limitGb)).toBe(text);
  const usage = getMemberStorageUsage({ usedBytes, limitGb, isDeleted });
  expect(usage.state).toBe(state);
  // 6 of 5 GB would be 120 percent without a cap.
  expect(usage.percent).toBeLessThanOrEqual(100);
});
