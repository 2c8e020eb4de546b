import { useMemo } from 'react';
import { ANEW } from '@/api/anew';
import { useAppDispatch } from '@/store/hooks';
import { enterpriseApi } from '../../enterpriseApi';
import type { MemberCreateBody, MemberUpdateBody } from '../../types';
import { addMember } from '../comingAndGoing';

const { checkAddressAvailability, updateMember, sendMemberInvite } = enterpriseApi.endpoints;
/** The request cache keeps nothing of them: some carry the hash of a password. */
const UNTRACKED = { track: false };

/** What the flows ask of the service. */
export function useMemberRequests() {
  const dispatch = useAppDispatch();
  return useMemo(
    () => ({
      checkAvailability: (wish: { domainId: string; username: string }) =>
        dispatch(checkAddressAvailability.initiate(wish, ANEW)).unwrap(),
      /** `address` is the one that the wish makes. */
      createMember: (wish: MemberCreateBody, address: string) => dispatch(addMember(wish, address)),
      updateMember: (change: { memberId: string } & MemberUpdateBody) =>
        dispatch(updateMember.initiate(change, UNTRACKED)).unwrap(),
      sendInvite: (wish: { memberId: string; contactEmail: string }) =>
        dispatch(sendMemberInvite.initiate(wish, UNTRACKED)).unwrap(),
    }),
    [dispatch],
  );
}
