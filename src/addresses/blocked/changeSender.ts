/*
 * Blocks and unblocks senders at the service and finds out whether a change took hold. Each change
 * goes to `carryOut` with a way to send it, a way to check it against a newly read list, and a
 * refresh for when it is done. Senders are compared by address and not by id, because a sender
 * that is blocked again gets a new id.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { type ChangeEnd, carryOut } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import type { BlockedSenderRecord } from '../types';
import { blacklistApi } from './blacklistApi';

const { addSenderToBlacklist, deleteSenderFromBlacklist, getSenders, getSendersCount } =
  blacklistApi.endpoints;

/** The service stores blocked addresses in lower case. */
const toBlocked = (address: string) => address.trim().toLowerCase();

export function findBlockedSender(
  blocked: readonly BlockedSenderRecord[],
  address: string | undefined,
): BlockedSenderRecord | undefined {
  // Stays undefined without an address, and then equals no sender's address.
  const wanted = address && toBlocked(address);
  return blocked.find((sender) => toBlocked(sender.address) === wanted);
}

/** Reads the blocked senders from the service; null if it doesn't answer. */
export const askSenders =
  (): AppThunk<Promise<readonly BlockedSenderRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(getSenders.initiate(undefined, ASK_SERVICE));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    // An answer that reports no list counts as unread, so callers can tell null from an empty
    // list.
    return (isSuccess && data.results) || null;
  };

const showSenders = (): AppThunk<Promise<unknown>> => (dispatch) => {
  // Not awaited: the returned promise follows the list alone.
  void dispatch(getSendersCount.initiate(undefined, ASK_SERVICE));
  return dispatch(askSenders());
};

export const blockSender =
  ({ address, name }: { address: string; name: string | null }): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut({
      subjects: [`sender: ${toBlocked(address)}`],
      send: () => dispatch(addSenderToBlacklist.initiate({ address, name: name || null }, { track: false })),
      // Null if the list can't be read, which is not the same as false, the sender being absent
      // from it.
      holds: async () => {
        const blocked = await dispatch(askSenders());
        return blocked && findBlockedSender(blocked, address) !== undefined;
      },
      whenDone: () => dispatch(showSenders()),
    });

/** Succeeds also if another device has unblocked the sender already. */
export const unblockSender =
  ({ id, address }: Pick<BlockedSenderRecord, 'id' | 'address'>): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    // Taken before anything is sent, so that the later check compares with the account for which
    // the user unblocked the sender.
    const guard = guardAccount(getState);
    const remove = (recordId: string) =>
      dispatch(deleteSenderFromBlacklist.initiate(recordId, { track: false }));
    return carryOut({
      subjects: [`sender: ${toBlocked(address)}`],
      guard,
      send: async () => {
        const answer = await remove(id);
        // Only a missing record leads to a second try. If "a1" is gone but the address is now
        // listed under "b2", "b2" is deleted; if the address isn't listed, the 404 is returned.
        if ((answer.error as Partial<ApiError> | undefined)?.status !== 404) return answer;
        // Another device may have unblocked the sender and blocked it again, which gives it another id.
        const present = findBlockedSender((await dispatch(askSenders())) ?? [], address);
        // Reading the list takes time in which the account may change, so the guard is asked again
        // before the second delete.
        return present && guard.isCurrent() ? remove(present.id) : answer;
      },
      // Looks for the address, since the old id would be missing even if the sender had been
      // blocked again.
      holds: async () => {
        const blocked = await dispatch(askSenders());
        return blocked && findBlockedSender(blocked, address) === undefined;
      },
      whenRepeated: [404],
      whenDone: () => dispatch(showSenders()),
    });
  };
