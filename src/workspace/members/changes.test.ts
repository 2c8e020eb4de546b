/*
 * Describes the changes to workspace members as a table that `testChanges` runs against a local
 * service. An entry says how the change is made through the store, which request it sends, and how
 * another device would make the same change. It also gives two readings of the result, `shown`
 * from the store and `held` from the service, in the same form so that they can be compared. The
 * helpers build the parts that entries share, and an entry may add `prepare` for its starting
 * state and `isMade` where the readings can't tell whose change took effect.
 */
import { vi } from 'vitest';

/**
 * Hoisted above the imports, so the service is running before the modules under test are loaded.
 * For the same reason its own module is imported inside the callback.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));

import { guardAccount } from '@/accounts/accountGuard';
import { hashSHA256, SEED_SIGNATURE_ACTIONS, signSeedAction } from '@/accounts/keys';
import { testChanges } from '@/api/testing/changeTable';
import type { StoreAccess, StoreState } from '@/store/state';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { enterpriseApi } from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import type { MemberUpdateBody, WorkspaceMemberRecord } from '../types';
import { deleteSecondFactor } from './factors/deleteSecondFactor';
import type { SecondFactorTarget } from './factors/secondFactors';
import { addMember, bringMemberBack, changeMember, inviteMember, removeMember } from './memberChanges';

const MEMBERS = '/v1/members';
const CONTACT = 'noah@home.example';
const KEY = { id: 'key_1', name: 'Blue', transports: ['usb'], createdAt: '2025-03-03T10:00:00.000Z' };
/** What the administrator sees as the one-time password, and what another one has made at the same time. */
const password = hashSHA256('ABCD-EFGH-JKLM-NPQ2');
/**
 * Differs from `password` so that a sign-in can tell which of two administrators' changes took
 * effect.
 */
const otherPassword = hashSHA256('ZZZZ-EFGH-JKLM-NPQ2');
const ida = { fullName: 'Ida Moe', domainId: 'dom_1', username: 'ida', role: 'member', password } as const;

type Name = 'mia' | 'noah' | 'olivia';
type Member = Partial<WorkspaceMemberRecord>;
const addressOf = (name: string) => `${name}@acme.example`;
const { getMembers, getMemberById } = enterpriseApi.endpoints;
/**
 * An empty list stands for one that hasn't been read yet, so `shown` can be called at any time.
 */
const getList = (state: StoreState) =>
  getMembers.select(MEMBERS_ALL_QUERY_ARG)(state as never).data?.members ?? [];
const readList = ({ dispatch }: StoreAccess) => dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG));

/** The list of all members, deleted ones included. */
const describeMember = ({ domainAddress, deleted }: Member) => `${domainAddress} ${deleted}`;
const LIST = {
  login: 'olivia' as const,
  read: readList,
  shown: (state: StoreState) => getList(state).map(describeMember),
  held: async (_state: unknown, device: TestClient) =>
    (await device.get(MEMBERS)).body.members.map(describeMember),
};

/** One value of a member, as the list and the member's page show it. The list lacks some values. */
const memberValue = (name: Name, pick: (member: Member) => unknown) => {
  // Gives a pair, the value in the list and then the value on the page. A member that is missing
  // from either counts as an empty record and gives undefined there instead of throwing.
  const id = `u_${name}`;
  const pickBoth = (list: Member[], page: Member = {}) =>
    [list.find((one) => one.id === id) ?? {}, page].map(pick);
  return {
    login: 'olivia' as const,
    // Reads both queries, since `shown` looks only at what the store already holds and sends
    // nothing itself.
    read: (store: StoreAccess) => Promise.all([readList(store), store.dispatch(getMemberById.initiate(id))]),
    shown: (state: StoreState) =>
      pickBoth(getList(state), getMemberById.select(id)(state as never).data?.result),
    held: async (_state: unknown, device: TestClient) =>
      pickBoth((await device.get(MEMBERS)).body.members, (await device.get(`${MEMBERS}/${id}`)).body.result),
  };
};

/**
 * The `$` ends the path pattern at the member's id, so that longer paths such as
 * `/v1/members/u_mia/restore` don't match. `otherWish` is needed just where the other device
 * should want something different.
 */
const edit = (name: Name, wish: MemberUpdateBody, otherWish = wish) => ({
  method: 'PATCH',
  path: `${MEMBERS}/u_${name}$`,
  change: ({ dispatch }: StoreAccess) => {
    const member = { id: `u_${name}`, domainAddress: addressOf(name) } as WorkspaceMemberRecord;
    return dispatch(changeMember(member, wish));
  },
  elsewhere: (device: TestClient) => device.send('PATCH', `${MEMBERS}/u_${name}`, { body: otherWish }),
});

/**
 * Tries a sign-in with the first password. A member whose password was set to `otherPassword` is
 * refused, which shows that the wished change wasn't the one made.
 */
const opensWithPassword = (name: string) => async (device: TestClient) => {
  const request = {
    isEnterprise: true,
    email: addressOf(name),
    password,
    deviceId: 'new',
    platform: 'android',
  };
  const { status } = await service.client().post('/v1/auth/sign-in', request, await device.ticket());
  return status === 200;
};

/**
 * `known` is the contact address the app believes the member to have. The entries below pass an
 * empty one for a first invitation and `CONTACT` for a repeated one.
 */
const invite = (known: string) => ({
  ...memberValue('noah', ({ contactAddress }) => contactAddress),
  method: 'POST',
  path: `${MEMBERS}/u_noah/invite/send$`,
  change: ({ dispatch }: StoreAccess) => dispatch(inviteMember('u_noah', CONTACT, known)),
  elsewhere: (device: TestClient) => device.post(`${MEMBERS}/u_noah/invite/send`, { contactEmail: CONTACT }),
});
/**
 * The link of the invitation that the service holds at the moment. It serves as the invitation's
 * identity, since a repeated one leaves the contact address as it was.
 */
const readInvitation = async () => (await service.dev('GET', `/codes?login=${addressOf('noah')}`)).body.link;
let firstInvitation: string;

/**
 * One builder for both kinds of deletion. The entry for deleting forever first runs
 * `remove(false)` as its preparation, so it starts from a member who is already deleted.
 */
const remove = (immediate: boolean) => ({
  ...LIST,
  method: 'DELETE',
  path: `${MEMBERS}/u_mia$`,
  change: ({ dispatch }: StoreAccess) => dispatch(removeMember('u_mia', { immediate })),
  elsewhere: (device: TestClient) => device.send('DELETE', `${MEMBERS}/u_mia`, { body: { immediate } }),
});

/**
 * Returns a function, so the record is changed when the entry is prepared and not while the table
 * is being built.
 */
const setMia = (set: object) => () => service.dev('POST', '/records', { kind: 'member', id: 'u_mia', set });
const removeFactor = (target: SecondFactorTarget) => {
  const { phrase: seed, password: ownPassword } = ACCOUNTS.olivia;
  // For the key of this table the path ends in `/u_mia/2fa/webauthn/key_1`, for the authenticator
  // in `/u_mia/2fa/totp`.
  const path = `${MEMBERS}/u_mia/2fa/${target.kind === 'key' ? `webauthn/${target.keyId}` : 'totp'}`;
  // The signed proof names what is removed. A key has its own id; an authenticator has none here,
  // so the member's id takes its place.
  const proof =
    target.kind === 'key'
      ? { action: SEED_SIGNATURE_ACTIONS.MEMBER_SECURITY_KEY_DELETE, targetId: target.keyId }
      : { action: SEED_SIGNATURE_ACTIONS.MEMBER_TOTP_DELETE, targetId: 'u_mia' };
  return {
    method: 'DELETE',
    path: `${path}$`,
    change: ({ dispatch }: StoreAccess) => {
      // The guard is taken when the change runs. Taken while the table is built, it would belong
      // to whatever account was current then.
      const wish = { memberId: 'u_mia', target, password: ownPassword, guard: guardAccount() };
      return dispatch(deleteSecondFactor(wish));
    },
    // Signs anew on every call, with the phrase, whereas the app's own change is given the
    // password.
    elsewhere: async (device: TestClient) =>
      device.send('DELETE', path, { body: await signSeedAction({ seed, ...proof }) }),
  };
};

// Where parts are spread together, the later one wins, so the order matters when two of them set
// the same key.
testChanges(service, {
  'a new member': {
    ...LIST,
    method: 'POST',
    path: `${MEMBERS}$`,
    change: ({ dispatch }) => dispatch(addMember(ida, addressOf('ida'))),
    // Creates the same member with the other password. The list looks alike in both cases, so the
    // sign-in in `isMade` has to tell them apart.
    elsewhere: async (device) =>
      device.post(MEMBERS, { ...ida, password: otherPassword }, await device.ticket()),
    isMade: opensWithPassword('ida'),
  },
  'a new name': {
    ...memberValue('mia', ({ fullName }) => fullName),
    ...edit('mia', { fullName: 'Mia Berg' }),
  },
  'a new address': {
    ...memberValue('mia', ({ domainAddress }) => domainAddress),
    ...edit('mia', { username: 'mia.berg' }),
  },
  'a new address of one’s own': {
    ...edit('olivia', { username: 'olivia.berg' }),
    login: 'olivia',
    // One's own address is read from the user's profile instead of the member list, in the store
    // here and on the service below.
    shown: ({ user }) => user.data?.address,
    held: ({ profile }) => profile.address,
  },
  'admin access': {
    ...memberValue('mia', ({ domainRole }) => domainRole),
    ...edit('mia', { role: 'admin' }),
  },
  'a new one-time password': {
    ...memberValue('noah', ({ needChangePassword }) => needChangePassword),
    ...edit('noah', { password }, { password: otherPassword }),
    isMade: opensWithPassword('noah'),
  },
  'an unlocked sign-in': {
    ...memberValue('mia', ({ signInLocked }) => signInLocked),
    ...edit('mia', { unlockSignIn: true }),
    prepare: setMia({ signInLocked: true }),
  },
  'an invitation to a new address': invite(''),
  'an invitation to the known address': {
    ...invite(CONTACT),
    // Sends the first invitation, so that the contact address is known already, and remembers its
    // link for `isMade`.
    prepare: async ({ dispatch }) => {
      await dispatch(inviteMember('u_noah', CONTACT, ''));
      firstInvitation = await readInvitation();
    },
    // The contact address is the same before and after, so a new link is the sign that a second
    // invitation was made.
    isMade: async () => (await readInvitation()) !== firstInvitation,
  },
  'a security key that is removed': {
    ...memberValue('mia', ({ webauthnKeys }) => webauthnKeys?.length),
    ...removeFactor({ kind: 'key', keyId: KEY.id }),
    prepare: setMia({ webauthnKeys: [KEY] }),
  },
  'an authenticator that is removed': {
    ...memberValue('mia', ({ configuredSecondFactorType }) => configuredSecondFactorType),
    ...removeFactor({ kind: 'totp' }),
    prepare: setMia({ totp: 'JBSWY3DPEHPK3PXP' }),
  },
  'a member deleted for 30 days': remove(false),
  'a member deleted forever': { ...remove(true), prepare: (store) => remove(false).change(store) },
  'a member who is restored': {
    ...LIST,
    method: 'POST',
    path: `${MEMBERS}/u_mia/restore$`,
    // Only a deleted member can come back, so the entry begins by deleting her for a while.
    prepare: (store) => remove(false).change(store),
    change: ({ dispatch }) => dispatch(bringMemberBack('u_mia')),
    elsewhere: (device) => device.post(`${MEMBERS}/u_mia/restore`),
  },
});
