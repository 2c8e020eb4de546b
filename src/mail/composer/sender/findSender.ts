import { guardAccount } from '@/accounts/accountGuard';
import { awaitAddresses } from '@/addresses/aliases/awaitAddresses';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { FullMessage } from '@/mail/records';
import type { AnsweredMessage, ComposerRouteParams, Undecided } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { judge } from './undecided';

const readAnswered =
  ({ mailbox, id }: AnsweredMessage): AppThunk<Promise<{ message?: FullMessage; isGone: boolean }>> =>
  async (dispatch) => {
    if (!mailbox || !id) return { isGone: false };
    const { getMessage } = messageApi.endpoints;
    const { data, error } = await dispatch(getMessage.initiate({ mailbox, id }, { subscribe: false }));
    return { message: data, isGone: !data && (error as ApiError | undefined)?.status === 404 };
  };

/**
 * Reads what the choice of the sender needs: the answered message, and the addresses if the wanted one isn't among them.
 * Another device may have created it. Returns what is known then.
 */
export const findSender =
  (wanted: Undecided, params: ComposerRouteParams): AppThunk<Promise<Undecided>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    let undecided = wanted;
    if (wanted.answered && !wanted.answered.addressId) {
      const { message, isGone } = await dispatch(readAnswered(wanted.answered));
      if (!guard.isCurrent()) return wanted;
      const addressId = message?.address;
      if (addressId) undecided = { ...wanted, answered: { ...wanted.answered, addressId } };
      // Nothing tells the address any more.
      else if (message || isGone) undecided = { ...wanted, answered: undefined };
    }
    // Joins the request of the start. Asking again after it failed would keep Send waiting twice as long.
    if (judge(undecided, params, getState()).is === 'unknown') await dispatch(awaitAddresses());
    const verdict = judge(undecided, params, getState());
    if (verdict.is === 'doubtful' && verdict.isMissing) await dispatch(refetchAddresses());
    return undecided;
  };

/** Whether everybody who has the answered message knows this address of the user already. */
export const isNamedIn =
  (answered: AnsweredMessage, address: string): AppThunk<Promise<boolean>> =>
  async (dispatch) => {
    const { message } = await dispatch(readAnswered(answered));
    const people = message ? [message.from, ...(message.to ?? []), ...(message.cc ?? [])] : [];
    return people.some((person) => person?.address.trim().toLowerCase() === address.toLowerCase());
  };
