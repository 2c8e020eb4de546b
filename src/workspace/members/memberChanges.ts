import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { type ChangeEnd, carryOut, notSent, readEnd } from '@/api/changes';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { enterpriseApi, refreshMembers } from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import { ENTERPRISE_ERROR_MESSAGE, getEnterpriseErrorStatus } from '../organization/failures';
import type { MemberCreateBody, MemberDeleteBody, MemberUpdateBody, WorkspaceMemberRecord } from '../types';
import { isOneTimePasswordOf } from './oneTimeSignIn';

/** What administrators change about members, each with the way to see whether it holds. */

const {
  getMembers,
  getMemberById,
  createMember,
  updateMember,
  deleteMember,
  restoreMember,
  sendMemberInvite,
} = enterpriseApi.endpoints;
/** The request cache keeps nothing of them: some carry the hash of a password. */
const UNTRACKED = { track: false };
/** Members who come or go take or free a seat, which the service counts. */
const SEATS = 'seats';
const NO_ANSWER: { error: ApiError } = { error: { status: 'FETCH_ERROR' } };
export const subjectOf = (memberId: string) => `member: ${memberId}`;

/** As the service has them now; null when it doesn't answer. */
const askMembers =
  (): AppThunk<Promise<readonly WorkspaceMemberRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG, ANEW));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.members : null;
  };

/** With what lists leave out. Undefined for a member who is gone, null when the service doesn't answer. */
export const askMember =
  (memberId: string): AppThunk<Promise<WorkspaceMemberRecord | undefined | null>> =>
  async (dispatch, getState) => {
    const read = () => dispatch(getMemberById.initiate(memberId, ANEW));
    const { isSuccess, data, error } = await askAfterChange(guardAccount(getState), read);
    if (isSuccess) return data.result;
    return getEnterpriseErrorStatus(error) === 404 ? undefined : null;
  };

/** A lost answer is made up for by what was seen since. */
const withAnswer = async <Answer>(
  change: Promise<ChangeEnd<Answer>>,
  makeAnswer: () => Answer,
): Promise<ChangeEnd<Answer>> =>
  readEnd(await change, (end) =>
    end.kind === 'done' ? { ...end, answer: end.answer ?? makeAnswer() } : end,
  );

/** `address` is the one that the wish makes. */
export const addMember =
  (wish: MemberCreateBody, address: string): AppThunk<Promise<ChangeEnd<{ userId: string }>>> =>
  (dispatch) => {
    let userId = '';
    let isOurs: boolean | null = null;
    const change = carryOut<{ userId: string }>({
      subjects: [SEATS, `address: ${address}`],
      send: () => dispatch(createMember.initiate(wish, UNTRACKED)),
      whenRepeated: [409],
      holds: async (_error, isSettled) => {
        const members = await dispatch(askMembers());
        if (!members) return null;
        userId = members.find((member) => member.domainAddress.toLowerCase() === address)?.id ?? '';
        if (!userId) return false;
        // Another administrator may have made the same person: only the one-time password tells them apart.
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
  (dispatch) => {
    const { id: memberId, domainAddress } = member;
    let seen = member;
    let isOurs: boolean | null = null;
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
    });
    return withAnswer(change, () => ({ result: seen }));
  };

/** Deletes for a while, or for good when the member has been deleted before. */
export const removeMember =
  (memberId: string, body: MemberDeleteBody): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: [SEATS, subjectOf(memberId)],
      send: async () => {
        // What is deleted for good never comes back, and another administrator may have restored the member.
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
        // Somebody else may have been faster, and have the member's mail forwarded elsewhere.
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

/**
 * `known` is the contact address that the member had before. An invitation leaves nothing else behind: sent to the same
 * address again, nobody can tell whether a second one went out.
 */
export const inviteMember =
  (
    memberId: string,
    contactEmail: string,
    known: string,
  ): AppThunk<Promise<ChangeEnd<{ invitationSent: boolean }>>> =>
  (dispatch) => {
    const change = carryOut({
      subjects: [subjectOf(memberId)],
      send: () => dispatch(sendMemberInvite.initiate({ memberId, contactEmail }, UNTRACKED)),
      ...(known !== contactEmail && {
        holds: async () => {
          const member = await dispatch(askMember(memberId));
          return member === null ? null : member?.contactAddress === contactEmail;
        },
      }),
    });
    return withAnswer(change, () => ({ invitationSent: true }));
  };
