/*
 * Supplies the availability query and the create, update and invite changes in the shape that the
 * member flows take as parameters.
 */
import { useMemo } from 'react';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { useAppDispatch } from '@/store/hooks';
import { enterpriseApi } from '../../enterpriseApi';
import type { MemberCreateBody, MemberUpdateBody, WorkspaceMemberRecord } from '../../types';
import { addMember, changeMember, inviteMember } from '../memberChanges';

/** The requests that the flows need, bound to the store. */
export function useMemberRequests() {
  const dispatch = useAppDispatch();
  // Memoised on `dispatch`, so the object stays the same between renders.
  return useMemo(
    () => ({
      // `unwrap` makes a failed query reject, and the address check in the flows turns that
      // rejection into an error to show.
      checkAvailability: (wish: { domainId: string; username: string }) =>
        dispatch(enterpriseApi.endpoints.checkAddressAvailability.initiate(wish, ASK_SERVICE)).unwrap(),
      createMember: (wish: MemberCreateBody, address: string) => dispatch(addMember(wish, address)),
      updateMember: (member: WorkspaceMemberRecord, wish: MemberUpdateBody) =>
        dispatch(changeMember(member, wish)),
      sendInvite: (memberId: string, contactEmail: string, known: string) =>
        dispatch(inviteMember(memberId, contactEmail, known)),
    }),
    [dispatch],
  );
}
