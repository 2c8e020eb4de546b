import { afterAll, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
vi.stubGlobal('requestAnimationFrame', () => 0);

import { hashSHA256 } from '@/accounts/keys';
import { testChanges } from '@/api/testing/changeTable';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess, StoreState } from '@/store/state';
import type { TestClient } from '../../../service/testing/client';
import { enterpriseApi } from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import type { MemberUpdateBody, WorkspaceMemberRecord } from '../types';
import { addMember, bringMemberBack, changeMember, inviteMember, removeMember } from './memberChanges';

const forgetCookies = keepCookies();
afterAll(async () => {
  forgetCookies();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await service.close();
});

const { getMembers, getMemberById } = enterpriseApi.endpoints;
const MEMBERS = '/v1/members';
const NAMES = { u_mia: 'mia', u_noah: 'noah' };
type Id = keyof typeof NAMES;
const recordOf = (id: Id) => ({ id, domainAddress: `${NAMES[id]}@acme.example` }) as WorkspaceMemberRecord;

/** The page of one member, and the value on it that the change is about. */
const onPageOf = (id: Id, pick: (member: WorkspaceMemberRecord) => unknown) => ({
  login: 'olivia' as const,
  read: ({ dispatch }: StoreAccess) => dispatch(getMemberById.initiate(id)),
  shown: (state: StoreState) => {
    const { data } = getMemberById.select(id)(state as never);
    return data && pick(data.result);
  },
  held: async (_state: unknown, device: TestClient) =>
    pick((await device.get(`${MEMBERS}/${id}`)).body.result),
});

/** The list of all members, deleted ones included. */
const LIST = {
  login: 'olivia' as const,
  read: ({ dispatch }: StoreAccess) => dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG)),
  shown: (state: StoreState) =>
    getMembers
      .select(MEMBERS_ALL_QUERY_ARG)(state as never)
      .data?.members.map(describe),
  held: async (_state: unknown, device: TestClient) => (await device.get(MEMBERS)).body.members.map(describe),
};
const describe = ({ domainAddress, deleted }: WorkspaceMemberRecord) => `${domainAddress} ${deleted}`;

const edit = (id: Id, wish: MemberUpdateBody) => ({
  method: 'PATCH',
  path: `${MEMBERS}/${id}$`,
  change: ({ dispatch }: StoreAccess) => dispatch(changeMember(recordOf(id), wish)),
  elsewhere: (device: TestClient) => device.send('PATCH', `${MEMBERS}/${id}`, { body: wish }),
});

const password = hashSHA256('ABCD-EFGH-JKLM-NPQ2');
const otherPassword = hashSHA256('ZZZZ-EFGH-JKLM-NPQ2');
/** Whether the member signs in with the password that the administrator sees. */
const opensWithPassword = (email: string) => async (device: TestClient) => {
  const signIn = { isEnterprise: true, email, password, deviceId: 'new', platform: 'android' };
  const { status } = await service.client().post('/v1/auth/sign-in', signIn, await device.ticket());
  return status === 200;
};

const ida = { fullName: 'Ida Moe', domainId: 'dom_1', username: 'ida', role: 'member', password } as const;
const remove = (device: TestClient, immediate: boolean) =>
  device.send('DELETE', `${MEMBERS}/u_mia`, { body: { immediate } });
const deleteMia = (immediate: boolean) => ({
  method: 'DELETE',
  path: `${MEMBERS}/u_mia$`,
  change: ({ dispatch }: StoreAccess) => dispatch(removeMember('u_mia', { immediate })),
  elsewhere: (device: TestClient) => remove(device, immediate),
});
const deleteFirst = ({ dispatch }: StoreAccess) => dispatch(removeMember('u_mia', { immediate: false }));

const CONTACT = 'noah@home.example';
const invite = (known: string) => ({
  ...onPageOf('u_noah', ({ contactAddress }) => contactAddress),
  method: 'POST',
  path: `${MEMBERS}/u_noah/invite/send$`,
  change: ({ dispatch }: StoreAccess) => dispatch(inviteMember('u_noah', CONTACT, known)),
  elsewhere: (device: TestClient) => device.post(`${MEMBERS}/u_noah/invite/send`, { contactEmail: CONTACT }),
});

let firstInvitation = '';
const readInvitation = async (): Promise<string> =>
  (await service.dev('GET', '/codes?login=noah@acme.example')).body.link;

testChanges(service, {
  'a new member': {
    ...LIST,
    method: 'POST',
    path: `${MEMBERS}$`,
    change: ({ dispatch }) => dispatch(addMember(ida, 'ida@acme.example')),
    elsewhere: async (device) =>
      device.post(MEMBERS, { ...ida, password: otherPassword }, await device.ticket()),
    isMade: opensWithPassword('ida@acme.example'),
  },
  'a new name': {
    ...onPageOf('u_mia', ({ fullName }) => fullName),
    ...edit('u_mia', { fullName: 'Mia Berg' }),
  },
  'a new address': {
    ...onPageOf('u_mia', ({ domainAddress }) => domainAddress),
    ...edit('u_mia', { username: 'mia.berg' }),
  },
  'admin access': {
    ...onPageOf('u_mia', ({ domainRole }) => domainRole),
    ...edit('u_mia', { role: 'admin' }),
  },
  'a new one-time password': {
    ...onPageOf('u_noah', ({ needChangePassword }) => needChangePassword),
    ...edit('u_noah', { password }),
    elsewhere: (device) => device.send('PATCH', `${MEMBERS}/u_noah`, { body: { password: otherPassword } }),
    isMade: opensWithPassword('noah@acme.example'),
  },
  'an unlocked sign-in': {
    ...onPageOf('u_mia', ({ signInLocked }) => signInLocked),
    ...edit('u_mia', { unlockSignIn: true }),
    prepare: () =>
      service.dev('POST', '/records', { kind: 'member', id: 'u_mia', set: { signInLocked: true } }),
  },
  'an invitation to a new address': invite(''),
  'an invitation to the known address': {
    ...invite(CONTACT),
    prepare: async ({ dispatch }) => {
      await dispatch(inviteMember('u_noah', CONTACT, ''));
      firstInvitation = await readInvitation();
    },
    isMade: async () => (await readInvitation()) !== firstInvitation,
  },
  'a member deleted for 30 days': { ...LIST, ...deleteMia(false) },
  'a member deleted forever': { ...LIST, ...deleteMia(true), prepare: deleteFirst },
  'a member who is restored': {
    ...LIST,
    method: 'POST',
    path: `${MEMBERS}/u_mia/restore$`,
    prepare: deleteFirst,
    change: ({ dispatch }) => dispatch(bringMemberBack('u_mia')),
    elsewhere: (device) => device.post(`${MEMBERS}/u_mia/restore`),
  },
});
