/*
 * Pins down the pure form rules: which text a wrong value gets, what an edit sends, which domain
 * applies and how a form in use takes in a new record. Expected messages are written out in full
 * instead of imported, so rewording a text makes a test fail here.
 */
import { describe, expect, test } from 'vitest';
import type { WorkspaceDomainRecord, WorkspaceMemberRecord } from '../../types';
import {
  buildMemberAddress,
  buildUpdateMemberPayload,
  getContactEmailError,
  getMemberFormValues,
  getMemberFullNameError,
  getMemberUsernameError,
  isAddressTakenLocally,
  rebaseMemberForm,
  resolveCreateMemberDomains,
  resolveMemberDomain,
} from './memberForm';

// Some names break several rules, which fixes the order of the checks: "." gets the letter message
// and not the one for edges, and "..ann" the one for consecutive periods.
test.each([
  [' Ann.Lee ', undefined],
  ['  ', 'Enter a valid email'],
  ['ann_lee', 'Sorry, only letters (a-z), numbers (0-9), and periods (.)'],
  ['änn', 'Sorry, only letters (a-z), numbers (0-9), and periods (.)'],
  ['.', 'Username must contain at least one letter'],
  ['2027', 'Username must contain at least one letter'],
  ['..ann', 'Sorry, your username cannot contain consecutive periods'],
  ['ann.', 'Sorry, your username cannot contain periods as a first and last symbol'],
])('the username "%s": %s', (username, error) => {
  expect(getMemberUsernameError(username)).toBe(error);
});

test('names have a maximum length, and contact addresses are checked', () => {
  // 514 characters as typed, but 512 once trimmed, which is exactly the limit.
  expect(getMemberFullNameError(` ${'a'.repeat(512)} `)).toBeUndefined();
  expect(getMemberFullNameError('a'.repeat(513))).toBe('This field must be at most 512 characters');
  expect(getContactEmailError('')).toBeUndefined();
  // A lone space counts as empty, which is wrong only where an address is required.
  expect(getContactEmailError(' ', { required: true })).toBe('Enter a valid email address');
  expect(getContactEmailError('ann@')).toBe('Enter a valid email address');
  expect(getContactEmailError(' Ann@Example.com ')).toBeUndefined();
});

/**
 * The trailing space in the name and the capitals in the address show that such differences alone
 * aren't taken for edits.
 */
const MIA: WorkspaceMemberRecord = {
  id: 'mia',
  fullName: 'Mia Lund ',
  domainAddress: 'Mia@ACME.example',
  domainRole: 'member',
  contactAddress: 'mia@home.example',
};

describe('saving an edited member', () => {
  // Starts from the values that the form would show for the record, so only the overridden fields
  // can differ.
  const edit = (more: object) =>
    buildUpdateMemberPayload({ member: MIA, values: { ...getMemberFormValues(MIA), ...more } });

  // The first row differs only in spaces and letter case, the second holds a blank contact and the
  // role of owner; neither sends anything. A blank name is sent as '' so that the flow's check can
  // refuse it. In the last row the username loses its capitals while the contact address keeps
  // them.
  test.each([
    [{ name: ' Mia Lund', username: ' MIA', contactEmail: 'MIA@home.example' }, {}],
    [{ contactEmail: ' ', role: 'owner' }, {}],
    [{ name: ' ' }, { fullName: '' }],
    [
      { name: 'Mia Berg', username: 'Mia.Berg', contactEmail: 'Mia@New.example', role: 'admin' },
      { fullName: 'Mia Berg', username: 'mia.berg', contactEmail: 'Mia@New.example', role: 'admin' },
    ],
  ])('with the changes %j sends %j', (change, body) => {
    expect(edit(change)).toEqual(body);
  });
});

test('a taken address is recognised in any letter case, except for the member who has it', () => {
  const address = buildMemberAddress(' Mia ', 'Acme.Example');
  expect(address).toBe('mia@acme.example');
  expect(isAddressTakenLocally([MIA], address)).toBe(true);
  // The same address is free for the member whose id is skipped, so saving an unchanged username
  // isn't a clash.
  expect(isAddressTakenLocally([MIA], address, 'mia')).toBe(false);
});

describe('the domain', () => {
  // The ids equal the titles, so the ids in the rows below can be read as domains.
  const [acme, lab] = ['acme.example', 'Lab.example'].map((title) => ({ id: title, title })) as [
    WorkspaceDomainRecord,
    WorkspaceDomainRecord,
  ];

  // An owner who asks for an unknown domain gets their own instead, here acme. An administrator
  // gets their own whatever they ask for, and without a role there is nothing to choose.
  test.each([
    ['owner', 'Lab.example', 2, 'Lab.example'],
    ['owner', 'gone', 2, 'acme.example'],
    ['admin', 'acme.example', 1, 'Lab.example'],
    [null, undefined, 0, null],
  ] as const)('of a new member: %s asks for %s', (actorRole, requestedDomainId, count, initialDomainId) => {
    const actorDomain = actorRole === 'admin' ? lab : acme;
    const domains = [acme, lab];
    const choice = resolveCreateMemberDomains({ actorRole, actorDomain, domains, requestedDomainId });
    expect(choice).toMatchObject({ initialDomainId });
    expect(choice.options).toHaveLength(count);
  });

  test('of a member follows from the address in any letter case', () => {
    const member = { domainAddress: 'ann@lab.example' };
    expect(resolveMemberDomain({ member, domains: [acme, lab], actorDomain: acme })).toBe(lab);
    // With no matching domain in the list, the administrator's own is the answer.
    expect(resolveMemberDomain({ member, domains: [acme], actorDomain: acme })).toBe(acme);
  });
});

test('in a form in use, only fields that the user hasn’t changed follow the new record', () => {
  const before = getMemberFormValues(MIA);
  const typed = { ...before, contactEmail: 'new@home.example' };
  // Name, contact and role all changed in the record, but the user had edited only the contact, so
  // only that one keeps the typed text.
  const now = { ...before, name: 'Mia Berg', contactEmail: 'other@home.example', role: 'admin' as const };
  expect(rebaseMemberForm(typed, before, now)).toEqual({ ...now, contactEmail: 'new@home.example' });
});
