import type { FormChange, SenderDoubt } from '@/mail/outbox/letterScreen';
import type { ComposerForm } from '@/mail/outbox/types';
import { getDefaultSender, isSenderOpen } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams, Undecided } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { findSender, isNamedIn } from './findSender';
import { chooseSender, decide, hasOneAddress, judge } from './undecided';

const UNREAD = 'It isn’t known yet which of your addresses this conversation uses.';

/** Whether the main address, the only one that is ever used meanwhile, may be told without asking the user. */
const mayTell =
  ({ answered }: Undecided, address: string): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const isMain = address === getDefaultSender(getState()).address;
    if (!isMain || !answered || hasOneAddress(getState())) return true;
    return !!answered.addressId && dispatch(isNamedIn(answered, address));
  };

/**
 * Finds out which address a letter leaves from, before it is sent. If the user hasn't chosen that address and should be
 * asked, returns the reason.
 */
export const settleSender =
  (
    letter: ComposerForm,
    params: ComposerRouteParams,
  ): AppThunk<Promise<{ change: FormChange } | { doubt: SenderDoubt }>> =>
  async (dispatch, getState) => {
    const undecided = await dispatch(findSender(letter.undecided ?? {}, params));
    /** The user may have chosen a sender meanwhile. */
    const unlessChosen =
      (change: FormChange): FormChange =>
      (form) =>
        isSenderOpen(form) ? change(form) : form;
    const decideNow: FormChange = (form) => decide({ ...form, undecided }, params, getState());
    if (!isSenderOpen(decideNow(letter))) return { change: unlessChosen(decideNow) };
    const verdict = judge(undecided, params, getState());
    const { sender } = verdict;
    const reason = verdict.is === 'doubtful' ? verdict.reason : null;
    if (reason === null && (await dispatch(mayTell(undecided, sender.address)))) {
      return { change: unlessChosen((form) => chooseSender(decideNow(form), sender)) };
    }
    return { doubt: { reason: reason ?? UNREAD, sender } };
  };
