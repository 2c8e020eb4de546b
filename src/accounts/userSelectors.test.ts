/*
 * Pins down who counts as signed in, which rights a profile gives, and what an actor may do with
 * members, domains and addresses. Cases that depend on the session build a small state with
 * stateOf and pass it to the selectors, while the role rules are called directly with plain
 * values. Both come through userSelectors, which exports the rules of workspaceRoles again. The
 * tables name an input and its expected result, so a changed rule shows up as a single failing
 * row.
 */
import { describe, expect, test } from 'vitest';
import type { AuthState, UserProfile } from './types';
import {
  canChangeMemberRole,
  canEditMember,
  canOpenWorkspaceSection,
  getActorDomain,
  getActorMemberDomain,
  getAliasDomainSuffix,
  getCreatableMemberRoles,
  getMemberRowActions,
  getPrimaryDomain,
  hasAnyMemberRowAction,
  type RuledMember,
  selectAliasDomainSuffix,
  selectDomainRole,
  selectIsWorkspaceOwner,
  selectWorkspaceAccess,
  selectWorkspaceSections,
  userSelectors,
} from './userSelectors';

/**
 * Lets a case name only the fields it is about, down to a profile with a single field.
 */
type StateInput = Partial<Omit<AuthState, 'data'>> & { data?: Partial<UserProfile> | null };
/**
 * The defaults stand for a session without profile or stored accounts. The list must exist because
 * isEnterprise searches it when the profile has no flag; fields of the case come last and replace
 * the defaults.
 */
const stateOf = (user: StateInput) => ({
  user: { accounts: [], data: null, ...user } as unknown as AuthState,
});
/**
 * Its id matches the active id 'a' in the cases below, so the stored flag can be found.
 */
const member = { userId: 'a', isEnterpriseUser: true, addedAt: 1 };

// The text 'null' counts as no token, and an active id is enough even without a token.
test.each([
  [{ token: 'null' }, false],
  [{ token: 'tk' }, true],
  [{ activeUserId: 'a', token: null }, true],
  [{ activeUserId: null, token: null }, false],
])('%j is signed in: %s', (user, isSignedIn) => {
  expect(userSelectors.isAuthenticated(stateOf(user))).toBe(isSignedIn);
});

// A boolean in the profile wins, even false against a stored true. With data {} the flag is
// undefined, so the account with the active id is asked.
test.each([
  ['the profile decides', { activeUserId: 'a', accounts: [member], data: { isEnterprise: false } }, false],
  ['without its flag the stored account decides', { activeUserId: 'a', accounts: [member], data: {} }, true],
  ['without an active account there is no member', { activeUserId: null, accounts: [member] }, false],
])('member of an organisation: %s', (_rule, user, expected) => {
  expect(userSelectors.isEnterprise(stateOf(user))).toBe(expected);
});

// Access and domain role are checked on the same state because they differ for a plain member: the
// workspace role is null, the domain role 'member'.
describe('the rights in the organisation', () => {
  const owner = { id: 'a', isEnterprise: true, domainRole: 'owner' } as const;
  // The third entry lists only the fields that matter, since toMatchObject ignores the others. For
  // the next account, active id 'b' meets profile id 'a', so the profile counts as pending and its
  // owner role is not used.
  test.each<[string, StateInput, object, string | null]>([
    ['an owner', { activeUserId: 'a', data: owner }, { role: 'owner', canAccess: true }, 'owner'],
    ['an owner without a known id', { activeUserId: null, data: owner }, { role: 'owner' }, 'owner'],
    ['a member', { activeUserId: 'a', data: { ...owner, domainRole: 'member' } }, { role: null }, 'member'],
    ['the next account', { activeUserId: 'b', data: owner }, { role: null, isProfilePending: true }, null],
    ['an account that is loading', { activeUserId: 'a' }, { role: null, isProfilePending: true }, null],
    [
      'a flag that is no flag',
      { activeUserId: 'a', data: { ...owner, isEnterprise: 'true' as unknown as boolean } },
      { role: null, canAccess: false, isProfilePending: false },
      null,
    ],
  ])('of %s', (_who, user, access, domainRole) => {
    const state = stateOf(user);
    expect(selectWorkspaceAccess(state)).toMatchObject(access);
    expect(selectDomainRole(state)).toBe(domainRole);
    // Only the owner's list has five sections; an admin has three and everybody else none.
    expect(selectIsWorkspaceOwner(state)).toBe(selectWorkspaceSections(state).length === 5);
  });

  // The name is not among the four values that selectWorkspaceAccess reads, so a new state with
  // another name still gives the remembered object.
  test('stay the same object until they change', () => {
    const state = stateOf({ activeUserId: 'a', data: owner });
    const access = selectWorkspaceAccess(state);
    expect(selectWorkspaceAccess(stateOf({ activeUserId: 'a', data: { ...owner, name: 'New' } }))).toBe(
      access,
    );
  });
});

test.each([
  ['admin', 'billing', false],
  ['admin', 'users', true],
  ['owner', 'security', true],
  [null, 'dashboard', false],
] as const)('%s may open %s: %s', (role, section, may) => {
  expect(canOpenWorkspaceSection(role, section)).toBe(may);
});

describe('what an actor may do with a member', () => {
  // The default address has a capital letter, so the cases also cover the comparison without
  // regard to case.
  const of = (domainRole: RuledMember['domainRole'], domainAddress = 'x@Acme.example', deleted = false) => ({
    domainRole,
    domainAddress,
    deleted,
  });
  const none: string[] = [];
  test.each([
    ['owner', of('owner'), ['canEdit']],
    ['owner', of('admin'), ['canEdit', 'canToggleAdmin', 'canDelete']],
    ['owner', of('admin', '', true), ['canRestore', 'canDeleteForever']],
    ['admin', of('member'), ['canEdit', 'canDelete']],
    ['admin', of('member', 'x@evil-acme.example'), none],
    ['admin', of('admin'), none],
    ['member', of('member'), none],
  ] as const)('%s with %j: %j', (role, target, allowed) => {
    const actions = getMemberRowActions(role, target, 'acme.example');
    // Entries keep the order in which getMemberRowActions writes its fields, so the expected names
    // must be listed in that order.
    const granted = Object.entries(actions).filter(([, isAllowed]) => isAllowed);
    expect(granted.map(([action]) => action)).toEqual(allowed);
    expect(hasAnyMemberRowAction(actions)).toBe(allowed.length > 0);
  });

  test('only a higher role gives and takes roles', () => {
    expect(getCreatableMemberRoles('owner')).toEqual(['admin', 'member']);
    expect(getCreatableMemberRoles('admin')).toEqual(['member']);
    expect(getCreatableMemberRoles('member')).toEqual([]);
    expect(canEditMember('admin', 'admin')).toBe(false);
    expect(canChangeMemberRole('owner', 'owner')).toBe(false);
    expect(canChangeMemberRole('admin', 'member')).toBe(false);
  });
});

test('the domain that an actor works in', () => {
  const domains = [
    { id: '1', title: 'acme.example' },
    { id: '2', title: 'lab.example' },
  ];
  const primaryDomain = getPrimaryDomain(domains);
  const find = (actorRole: 'owner' | 'admin', actorDomainId: string | null) =>
    getActorDomain({ actorRole, actorDomainId, domains, primaryDomain })?.id ?? null;
  // The owner gets the primary domain without an id. An admin needs an id from the list: '2' is
  // found, while '3' and null give no domain.
  expect([find('owner', null), find('admin', '2'), find('admin', '3'), find('admin', null)]).toEqual([
    '1',
    '2',
    null,
    null,
  ]);
  expect(getPrimaryDomain([])).toBeNull();
  expect(getActorMemberDomain('admin', 'a@b@LAB.example', primaryDomain)).toBe('lab.example');
  expect(getActorMemberDomain('admin', '', primaryDomain)).toBe('acme.example');
  // An owner's own address is ignored; without a domain the result is null.
  expect(getActorMemberDomain('owner', 'o@lab.example', null)).toBeNull();
});

// Outside an organisation the address plays no part. Inside one, a missing address gives the
// default suffix, but an address without "@" gives the empty text.
test.each([
  [{ address: 'a@elsewhere.example', isEnterprise: false }, '@vorlix.example'],
  [{ isEnterprise: true }, '@vorlix.example'],
  [{ address: 'a', isEnterprise: true }, ''],
  [{ address: 'a@ACME.example', isEnterprise: true }, '@acme.example'],
])('a new address of %j ends with "%s"', (account, suffix) => {
  expect(getAliasDomainSuffix(account)).toBe(suffix);
});

test('until the profile has loaded, the device knows name, login and domain', () => {
  const account = { ...member, mainAddress: 'mia@acme.example', fullName: 'Mia' };
  const describeUser = (user: StateInput) => {
    const state = stateOf({ activeUserId: 'a', accounts: [account], ...user });
    return [
      userSelectors.getVisibleName(state),
      userSelectors.getLogin(state),
      selectAliasDomainSuffix(state),
    ];
  };
  expect(describeUser({})).toEqual(['Mia', 'mia@acme.example', '@acme.example']);
  // The empty name stays empty because a loaded profile replaces the stored name entirely. The
  // login prefers the username over the address.
  const profile = { name: '', username: 'mia', address: 'mia@lab.example' };
  expect(describeUser({ data: profile })).toEqual(['', 'mia', '@lab.example']);
});
