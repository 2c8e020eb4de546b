import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';
import { enterpriseApi } from '../enterpriseApi';
import { MEMBERS_ALL_QUERY_ARG } from '../memberListCache';
import type { MemberCreateBody, MemberDeleteBody, WorkspaceMemberRecord } from '../types';

/**
 * Members come, go and come back. Each of these requests is refused when it is made twice, and a network may do that by
 * itself. Whether the answer was lost or is such a refusal: the list tells what became of it.
 */

const { getMembers, createMember, deleteMember, restoreMember } = enterpriseApi.endpoints;
const UNTRACKED = { track: false };

/** After a request that may itself have waited for long. */
const PATIENCE_MS = 6000;

type Find = (member: WorkspaceMemberRecord) => boolean;

const isUnanswered = (failure: unknown): boolean => isOutage(failure as Partial<ApiError>);

/** Looks for a member after a failure that may hide a success. Nothing when nothing could be seen. */
const lookFor =
  (
    guard: AccountGuard,
    failure: unknown,
    find: Find,
  ): AppThunk<Promise<{ member?: WorkspaceMemberRecord } | undefined>> =>
  async (dispatch) => {
    const { status } = failure as Partial<ApiError>;
    const mayBeDone = isUnanswered(failure) || status === 404 || status === 409;
    if (!mayBeDone || !guard.isCurrent()) return undefined;
    const read = () => dispatch(getMembers.initiate(MEMBERS_ALL_QUERY_ARG, ANEW));
    const answer = await waitPatiently(askAfterChange(guard, read), PATIENCE_MS);
    return answer?.isSuccess ? { member: answer.data.members.find(find) } : undefined;
  };

/** `address` is the one that the wish makes. Rejects with the failure. */
export const addMember =
  (wish: MemberCreateBody, address: string): AppThunk<Promise<{ userId: string; address: string }>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { data, error } = await dispatch(createMember.initiate(wish, UNTRACKED));
    if (data) return data;
    const isWished: Find = ({ domainAddress, fullName, domainRole }) =>
      domainAddress.toLowerCase() === address && fullName === wish.fullName && domainRole === wish.role;
    const seen = await dispatch(lookFor(guard, error, isWished));
    return seen?.member ? { userId: seen.member.id, address } : Promise.reject(error);
  };

/** Gives the failure, if any. */
export const removeMember =
  (memberId: string, body: MemberDeleteBody): AppThunk<Promise<unknown>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(deleteMember.initiate({ memberId, ...body }, UNTRACKED));
    if (!error) return undefined;
    const seen = await dispatch(lookFor(guard, error, ({ id }) => id === memberId));
    if (body.immediate) return seen && !seen.member ? undefined : error;
    // Where somebody else was faster, the mail may go elsewhere than was wished.
    const isOurs = isUnanswered(error) || !body.forwardToAddressId;
    return seen?.member?.deleted && isOurs ? undefined : error;
  };

/** Gives the failure, if any. */
export const bringMemberBack =
  (memberId: string): AppThunk<Promise<unknown>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(restoreMember.initiate(memberId, UNTRACKED));
    if (!error) return undefined;
    const seen = await dispatch(lookFor(guard, error, ({ id }) => id === memberId));
    return seen?.member && !seen.member.deleted ? undefined : error;
  };
