/*
 * Lets the message list follow changes of the folders: one function resets the filter, the other
 * has a folder's list read again with the current query.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { StoreAccess } from '@/store/state';
import { selectCurrentListQuery } from './messageListSelectors';
import { messageQueries } from './messageQueries';
import { messageActions } from './messageSlice';

/** The folder that the filter was chosen for is gone. */
export const dropFilter = ({ dispatch }: StoreAccess): void => {
  dispatch(messageActions.setFilter('all'));
};

export function readListAgain({ dispatch, getState }: StoreAccess, mailbox: string): void {
  // The query is fixed at the call, so a filter chosen afterwards doesn't change this request.
  // Nobody waits for the reading.
  const request = { mailbox, params: selectCurrentListQuery(getState()), isValidating: false };
  const read = () => dispatch(messageQueries.endpoints.getMessages.initiate(request, ASK_SERVICE));
  void askAfterChange(guardAccount(getState), read);
}
