/*
 * Tests the logic behind the member list with small made-up records: limiting to a domain,
 * filtering, sorting and counting, then the row menu for several pairs of roles, and the body of a
 * delete request. Results are flattened into short strings, so one comparison covers labels,
 * counts and order.
 */
import { expect, test } from 'vitest';
import { getMemberRowActions } from '@/accounts/workspaceRoles';
import type { WorkspaceMemberRecord } from '../../types';
import { buildMembersListView, DEFAULT_MEMBERS_SORT, formatMembersFilterLabel } from './listView';
import { buildDeleteMemberBody, getMemberRowMenuItems } from './memberRowActions';

/**
 * The address doubles as id and name, so sorting by name can be read from the ids. `more` is
 * spread last and overrides the defaults.
 */
const member = (address: string, more: Partial<WorkspaceMemberRecord> = {}): WorkspaceMemberRecord => ({
  id: address,
  fullName: address,
  domainAddress: address,
  domainRole: 'member',
  ...more,
});

test('the list shows the members of a domain, filtered and sorted, with counts', () => {
  // Covers the edges of domain matching: other letter case, a subdomain, and a domain that merely
  // ends in the same letters.
  const members = [
    member('zoe@acme.example'),
    member('Ann@ACME.example'),
    member('bob@lab.acme.example', { deleted: true }),
    member('eve@notacme.example'),
  ];
  const view = (filter: 'active' | 'deleted' | 'all', domainTitle?: string) => {
    const list = buildMembersListView({ members, filter, domainTitle, sort: DEFAULT_MEMBERS_SORT });
    return `${formatMembersFilterLabel(list.filter, list.counters)}: ${list.members.map(({ id }) => id.split('@')[0])}`;
  };
  // Only Ann and zoe belong to the domain and neither is deleted, so the wanted filter gives way
  // to 'active'.
  expect(view('deleted', 'Acme.example')).toBe('Active (2): Ann,zoe');
  expect(view('deleted')).toBe('Deleted (1): bob');
  // bob comes last despite the order by name, because deleted members follow the others.
  expect(view('all')).toBe('All (4): Ann,eve,zoe,bob');
});

// '!' marks a destructive item, and an empty string stands for no menu items.
test.each([
  ['owner', {}, 'Edit user, Grant admin access, Delete user!'],
  ['owner', { domainRole: 'admin' }, 'Edit user, Revoke admin access, Delete user!'],
  ['owner', { domainRole: 'owner' }, 'Edit user'],
  ['owner', { deleted: true }, 'Restore deleted user, Delete forever!'],
  ['admin', {}, 'Edit user, Delete user!'],
  ['admin', { domainAddress: 'mia@lab.example' }, ''],
  ['admin', { domainRole: 'admin' }, ''],
] as const)('the menu that an %s sees for %j', (role, more, expected) => {
  const mia = member('mia@acme.example', more);
  const items = getMemberRowMenuItems(getMemberRowActions(role, mia, 'acme.example'), mia);
  expect(items.map(({ label, destructive }) => label + (destructive ? '!' : '')).join(', ')).toBe(expected);
});

test('mail is forwarded only if an address was chosen', () => {
  // toEqual ignores keys that are undefined, so this accepts a missing or an undefined address.
  expect(buildDeleteMemberBody({ forwardToAddressId: '' })).toEqual({ immediate: false });
  expect(buildDeleteMemberBody({ forwardToAddressId: 'ad_1' })).toEqual({
    forwardToAddressId: 'ad_1',
    immediate: false,
  });
});
