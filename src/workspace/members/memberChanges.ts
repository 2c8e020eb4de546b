import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import { type ChangeEnd, carryOut, notSent, readEnd } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { readProfile } from '@/auth/readProfile';
import type { AppThunk } from '@/store/state';
import { enterpriseApi, refreshMembers } from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import { ENTERPRISE_ERROR_MESSAGE, getEnterpriseErrorStatus } from '../organization/serviceRefusals';
import type { MemberCreateBody, MemberDeleteBody, MemberUpdateBody, WorkspaceMemberRecord } from '../types';
import { isOneTimePasswordOf } from './oneTimeSignIn';

/** The changes that administrators make to members. Each can check after a lost answer whether it was made. */

const {
  getMembers,
  getMemberById,
  createMember,
  updateMember,
  deleteMember,
  restoreMember,
  sendMemberInvite,
} = enterpriseApi.endpoints;
/** Kept out of the request cache: some requests carry the hash of a password. */
const UNTRACKED = { track: false };
/** Changes that take or free a seat wait for each other, as the service counts seats. */
const SEATS = 'seats';
const NO_ANSWER: { error: ApiError } = { error: { status: 'FETCH_ERROR' } };
export const subjectOf = (memberId: string) => `member: ${memberId}`;

/** Reads the members from the service; null if it doesn't answer. */
const askMembers =
  (): AppThunk<Promise<readonly WorkspaceMemberRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG, ASK_SERVICE));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.members : null;
  };

/** Reads one member's full record. Undefined if the member no longer exists, null if the service doesn't answer. */
export const askMember =
  (memberId: string): AppThunk<Promise<WorkspaceMemberRecord | undefined | null>> =>
  async (dispatch, getState) => {
    const read = () => dispatch(getMemberById.initiate(memberId, ASK_SERVICE));
    const { isSuccess, data, error } = await askAfterChange(guardAccount(getState), read);
    if (isSuccess) return data.result;
    return getEnterpriseErrorStatus(error) === 404 ? undefined : null;
  };

/** If the answer was lost but the change was made, builds the answer from what was read since. */
const withAnswer = async <Answer>(
  change: Promise<ChangeEnd<Answer>>,
  makeAnswer: () => Answer,
): Promise<ChangeEnd<Answer>> =>
  readEnd(await change, (end) =>
    end.kind === 'done' ? { ...end, answer: end.answer ?? makeAnswer() } : end,
  );

/** `address` is the new member's full address. */
export const addMember =
  (wish: MemberCreateBody, address: string): AppThunk<Promise<ChangeEnd<{ userId: string }>>> =>
  (dispatch) => {
    let userId = '';
    let isOurs: boolean | 'unclear' | null = null;
    const change = carryOut<{ userId: string }>({
      subjects: [SEATS, `address: ${address}`],
      send: () => dispatch(createMember.initiate(wish, UNTRACKED)),
      whenRepeated: [409],
      holds: async (_error, isSettled) => {
        const members = await dispatch(askMembers());
        if (!members) return null;
        userId = members.find((member) => member.domainAddress.toLowerCase() === address)?.id ?? '';
        if (!userId) return false;
        // Another administrator may have created the same address at the same time: only our one-time password proves
        // that this member is ours.
        if (isSettled) isOurs ??= await dispatch(isOneTimePasswordOf(userId, address, wish.password));
        return isOurs;
      },
      whenDone: (answer) => answer ?? dispatch(refreshMembers()),
    });
    return withAnswer(change, () => ({ userId }));
  };

const isAsWished = (member: WorkspaceMemberRecord, wish: MemberUpdateBody): boolean => {
  if ('unlockSignIn' in wish) return !member.signInLocked;
  if ('password' in wish) return false;
  const { fullName, username, contactEmail, role } = wish;
  return (
    (fullName === undefined || member.fullName === fullName) &&
    (username === undefined || member.domainAddress.toLowerCase().startsWith(`${username}@`)) &&
    (contactEmail === undefined || (member.contactAddress ?? '') === contactEmail) &&
    (role === undefined || member.domainRole === role)
  );
};

export const changeMember =
  (
    member: WorkspaceMemberRecord,
    wish: MemberUpdateBody,
  ): AppThunk<Promise<ChangeEnd<{ result: WorkspaceMemberRecord }>>> =>
  (dispatch, getState) => {
    const { id: memberId, domainAddress } = member;
    let seen = member;
    let isOurs: boolean | 'unclear' | null = null;
    const change = carryOut<{ result: WorkspaceMemberRecord }>({
      subjects: [subjectOf(memberId)],
      send: () => dispatch(updateMember.initiate({ memberId, ...wish }, UNTRACKED)),
      holds: async (_error, isSettled) => {
        if ('password' in wish) {
          if (isSettled)
            isOurs ??= await dispatch(isOneTimePasswordOf(memberId, domainAddress, wish.password));
          return isOurs;
        }
        const found = await dispatch(askMember(memberId));
        if (!found) return found === null ? null : false;
        seen = found;
        return isAsWished(found, wish);
      },
      whenDone: (answer) => {
        if (!answer) dispatch(refreshMembers());
        if (memberId !== userSelectors.getActiveUserId(getState())) return;
        // The service sends events only to the other devices: read the new address here, as letters are sent from it.
        void dispatch(readProfile());
        void dispatch(refetchAddresses());
      },
    });
    return withAnswer(change, () => ({ result: seen }));
  };

/** `immediate` deletes for good a member who was deleted before; without it, the member can be restored. */
export const removeMember =
  (memberId: string, body: MemberDeleteBody): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: [SEATS, subjectOf(memberId)],
      send: async () => {
        // Deleting for good can't be undone, and another administrator may have restored the member: check first.
        const member = body.immediate ? await dispatch(askMember(memberId)) : undefined;
        if (member === null) return NO_ANSWER;
        if (member && !member.deleted) {
          dispatch(refreshMembers());
          return notSent();
        }
        return dispatch(deleteMember.initiate({ memberId, ...body }, UNTRACKED));
      },
      whenRepeated: body.immediate ? [404] : [ENTERPRISE_ERROR_MESSAGE.MEMBER_ALREADY_DELETED],
      holds: async (error) => {
        // Another administrator may have deleted the member first, and forwarded the mail to another address.
        if (!isOutage(error) && body.forwardToAddressId) return false;
        const member = await dispatch(askMember(memberId));
        if (member === null) return null;
        return body.immediate ? !member : member?.deleted === true;
      },
      whenDone: (answer) => answer ?? dispatch(refreshMembers()),
    });

export const bringMemberBack =
  (memberId: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: [SEATS, subjectOf(memberId)],
      send: () => dispatch(restoreMember.initiate(memberId, UNTRACKED)),
      whenRepeated: [ENTERPRISE_ERROR_MESSAGE.MEMBER_NOT_DELETED],
      holds: async () => {
        const member = await dispatch(askMember(memberId));
        return member === null ? null : member?.deleted === false;
      },
      whenDone: (answer) => answer ?? dispatch(refreshMembers()),
    });

/** `known` is the member's present contact address. Nothing but that address shows that an invitation was mailed. */
export const inviteMember =
  (memberId: string, contactEmail: string, known: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: [subjectOf(memberId)],
      send: async () => {
        const answer = await dispatch(sendMemberInvite.initiate({ memberId, contactEmail }, UNTRACKED));
        return answer.data?.invitationSent === false ? notSent() : answer;
      },
      holds: async () => {
        if (known === contactEmail) return 'unclear';
        const member = await dispatch(askMember(memberId));
        return member === null ? null : member?.contactAddress === contactEmail;
      },
    });
